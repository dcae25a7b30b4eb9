import type { FieldForm } from '@/core/request'

/*
 * Servers send the same count or code as a number here and as a text there, and an empty list as null. Strict comparisons,
 * sums and loops would go wrong over it, so these fields have one form in the page, whatever comes. Where another field of
 * such a name is a text, the call says so: `{ fields: { type: 'text' } }`. `npm test` compares the names
 * with the types of all replies.
 */
const numbers = `
  accountingStatus accountStatus achievementAmount achievementAudit achievementId achievementType activeNum activeType
  activityCount activityId activityOrderId activityStr activityType activityVisit activityYesterdayVisit addPickAmount
  addPickCount addPickPrice advanceAmount afterAchievementOn afterAmount afterArrears afterAuditFailAmount
  afterAuditPassAmount afterReceivables afterRreceived aiYing aiYingCount aiYingTotal allCount allGrowNum allowSave
  allInviterPerson allowDelAuditPass allowEditAuditPass amount amountType apply_money apply_num applyMoney arrangeId
  arrangeStoreId arrangeSubId arrars arrears arrivalCustomerNum arrivalNum articleTypeId auditStatus authorOrderTaking
  authStatus autoExecute autoSoundRecord average averageMoney averageSeconds avgnum backCount balance balanceNum bankId
  baseSalaryId beforeAmount beforeArrears beforeAuditFailAmount beforeAuditPassAmount beforeReceivables beforeRreceived
  beforeType beginCount beginnerCount beginnerFinished beginnerId beginnerPlanned beginnerSelectType beginnerStoreId
  beginNotSyncCount beginVideoCount beginVideoNotSyncCount behaviorType birthDays booked bottomEntryNum branchStoreId
  browDuration browerNum browse_record browseCount browseRecord browserNum browsGrowthType browsingNum budget
  businessType buyNum byImgId byShareNum byVideoIds cacheStatus canBeDelete cancelStatus canDelete capacity caseCategory
  caseNameHorizontalSetting caseNameIsShow caseNameVerticalSetting caseShowType caseType cashAccountId categoryId
  categoryId1 categoryId2 categoryId3 categoryIds categoryTitleShow1 categoryTitleShow2 categoryTitleShow3 categoryTypes
  centerArrears centerReceivables centerReceived changePeriod channelId channelParentId channelRequired channelType
  checkId class_name classifyId clerkCount clerkId clerkid clerkStr clerkType clueCount codeType collectedTypeId
  collectNum columnStatus columnType commendNum commentNum commissionId communicateType consumpAmount contentId
  contentType cost count countType coupon_money coupon_threshold coupon_way courseClassify courseCost courseId
  courseMinMoney courseNum courseProgress courseProperties courseTotal courseType createrId credit credits creditTotal
  currentCycleCustomerNum currentCycleOrderNum currentCycleValidCustomerNum customerCount customerGrowthType customerId
  customerNum customerScheduleInform customerStatus customerTotal cycle dayId defaultAuditStatus delDetailIds
  delScenicIds delServiceIds delType departmentId departmentIds departmentStr departmentUpperId deposit deposit_discount
  depositInFinance designCount designerCount designerFinished designerId designerPlanned detailId detailIds
  developerRequired developId dingPushStatus direct directSaleNum discount_money discountAmount downImgAfterDesigned
  downImgAfterRefined downImgAfterSelected downImgAfterTaked downImgType downloadId dresserId duration earnestMoney
  elseCount empNum enrollCount enrollNum entryNum erpOrderTotal errorCount errorNum examCount examId examQuestionId
  examStatus examTotal examUserId exchangeStatus exerciseCount exerciseTotal expectedDays exploiter_id exploiterId
  exportFolder exportNameRemark factoryId failNum falseBrowserNum falseDownNum favors feedBackId fileSize fillingMoney
  finishedCourseTotal finishNum fireWallStatus flowCount flowId followDay forbiddenCapacity forbiddenId formId free
  freeImport freeMemory freeSpace friends fullAmountId getNum giveAmount goods_id goods_num grade gradeImgNum
  gradeImgScore gradeStatus gradeWordNum gradeWordScore grow growNum guidanceId handselMoney hasVideo haveNum headmaster
  height id imgId imgIsDownloadState imgNum imgUpdatePort importCount importId importStatus index innerCount
  intentionDegree interestingness invalidCustomerNum inviterUserId ipFixed is_get is_grounding isAccounting
  isActivedOrderSystem isBanner isClosed isCorrect isDel isEdit isForce isHomePage isHot isJump isLayerMask isLibrary
  isLocalCompress isManager isMaster isMember isMobile isMobileCode isNotDel isOk isOpenCustomerRemark isOtherTuan
  isPregnancy isRead isReceipt isRedPacket isScroll isSendMsg isShowAddChild isShowClothingDate isShowExpectedDay
  isShowMarryDate isShowSecondMan isShowServiceInfo isSortable isStatistics isStoreDel isSync isSyncImg isUrgent isUse
  isUseSchedule isUsing isVisible isWatermark labelClassId labelId labelIdList lastCycleCustomerNum lastCycleOrderNum
  lastCycleValidCustomerNum lastModule laterMoney
  lecturerArr lookDesignCount lookDesignerScheduleStatus lookDesignerStoreId
  lookDesignerSubId lookDesignTotal lookRefinerCount lookRefinerScheduleStatus lookRefinerStoreId lookRefinerSubId
  lookRefinerTotal lossCustomerNum lowerPrice managerStr marryDays maximumCapacity maxMoney memberAccount memberId
  menuId minMoney mobileStatus moduleId moduleLayout moduleNameHorizontalSetting moduleNameIsShow
  moduleNameVerticalSetting moduleStorey1 moduleStorey2 moduleStorey3 moduleStyle money moneyAffiliation moneyTotal
  mustBindPhoneState myStoreTotal navigationLayout navigationShow needUpgrade netSalesId newCustomerTotal newNum
  newStoreTotal newUserCount nocheduleStatua noDateIntention noProductCount notPassCredit notSyncImgNum notSyncVideoNum
  num Num objectLevel onlineCapacity onlinePhotographer onlineStatus open_condition openCondition openUseSchedule
  operation order_money order_status orderAmount orderCount orderCustomerNum orderDays orderFrom orderId orderNumber
  orderPayNum orderReworkFrequency orderSystemAffirm orderSystemDelScheme originalPhotoNum originalType originalTypeCode
  originCount originNotSyncCount originVideoCount originVideoNotSyncCount ossStatus otherPaymentInCrm
  otherPaymentInFinance overDay overdue pageSize paidAmount
  parent_id parentChannelId parentId passCredit passNum passScore
  pathIndex pathSize pay_money pay_status payAmount payeeId payMoney peaMory people percentage performanceTotal
  permissionUpdate photoCount photographerId photoId photoNum photoScheduleStatus photoSchemeId photoStoreId photoTotal
  pictureNum pieceId planCount postCount printerType processType productCount productId productNum productPrice
  productStatus productTypeId progress purchasePrice purificationId pushId pushingCount qualityScoreOne
  qualityScoreThree qualityScoreTwo qualityStatus questionId questionNum questionScore quotationState rank rankNum rate
  readingVolume realBrowserNum realDownNum receivables receiveCount received recommendNum recordCount recordId
  referencePrice referralNum referred refinedNum refinerCount refinerFinished refinerId refinerPlanned refund_money
  refundAmount refundStatus remainCapacity reservedNum responseStatus result resultRate returnCount returnGrowthType
  rightCount roleId roleLevel rowId rowNum ruCe ruDi salaryType saleChanceCount saleId salesNum salesStatus saveNum
  scenicId scenicId2 scenicTypeId schedule scheduleMinute score searchStatus secondStatus selectCount selectExportSuffix
  selectHideOriginalImg selectId selectImgStatus selectImgType selectIndex selectLookRefinerDateRequire selectNum
  selectRefinerStatus selectScheduleStatus selectStoreId selectTotal sendCount sendedCount sendNum sendProductType
  serviceAmount serviceCount serviceId serviceTerm serviceTotal serviceType serviceTypeId serviceTypeIds seryCount
  seryId seryLabelId seryPrice seryRelationIds seryTypeId seryTypeIds sex shareCount shareGrowthType shareNum shares
  shipping_status shotType showPremoney showProductPrice showSelectBall showSelectDialog showSelectKeyMap showShop
  showType sign_num signScope signUp signUpNum signUps siteId size sleepStatus sort sortType sorvanePaidAmount
  sorvaneYuyue sourceStoreId stage status step stepId stepParentId stepType storeAttribute storeGroupId storeId storeNum
  storeTotal storeType storeVisit studioId studyNum studyPlanTotal style subStoreId subTypeId successImgNum successNum
  sumnum sumScore surplusGrowNum symbol systemLuRu tailType takedCount takedStoreId takedTotal takePhotoNum targetType
  targetTypeCode teamId templateId templateTypeId templateValue
  threadCount threadNum timeCount timeLength timeTotal timeUnit
  todayBrowsNum todayByShareNum todayCustomerNum todayDirectSaleNum todayOrderPayNum todayperiod todayReferralNum
  todayReturnNum todayShareNum todayStoreVisit topIndex total total_num totalAmount totalArrears totalAuditPassAmount
  totalBrowserNum totalCount totalCredit totalDays totalDigestionAmount totalDigestionMemberAmount
  totalDigestionOrderAmount totalDownNum totalDrainageAmount totalDrainageOrderCount totalElements totalIntegral
  totalMemberCount totalMemory totalNum totalOrderCount totalPages totalPeriod totalProductCount totalProductPrice
  totalPurchasePrice totalReasonCustomerNum totalSaleAmount totalSaleOrderCount totalScore totalSpace
  totalUnDigestionAmount totalUnDigestionMemberAmount totalUnDigestionOrderAmount tradeId triggerStatus type typeId
  unAiYingCount uncertainCustomerNum unFinishCount unit unLookDesignCount unLookRefinerCount unPhotoCount unReadNum
  unScheduleNum unSelectCount unSendCount unServiceCount unTakedCount upgradeStatus useCapacity usedSpace useNum
  userCount userCredit userId userNum userNumber userScore usersNumber useType valid validCustomerNum validNum
  validReselect validStatus verifyStatus versionStatus videoId vip virtualNum visitCount visited visitorCount visits
  waitingNum watchNum watchTime websiteCollectNum websiteStatus wechatPushStatus wechatStatus width xiaoOrderNum
  yesterDayByShareNum yesterdayByShareNum yesterdayDirectSaleNum yesterDayDirectSaleNum yesterdayOrderPayNum
  yesterDayOrderPayNum yesterDayPaidAmount yesterdayReferralNum yesterDayReferralNum yesterDaySignUp yesterdayStoreVisit
  yesterDayStoreVisit yzNum zipLength zqNum
  managerId marketCount moduleStorey monthTurnover objectStandard objectType provincesValueMother serviceReceiptPrice
  shotId sorvaneOrderTotal stepId1 stepId2 templateTypeParentId timeType turnoverTotal isOverHigh`

const lists = `
  categoryList groupList list moduleVoList orderLabelVoList pictureIpadUrlList picturePcUrlList
  productList ruleList storeList websiteModuleVoList`

const formed = (names: string, form: FieldForm) =>
  Object.fromEntries(
    names
      .trim()
      .split(/\s+/)
      .map((name) => [name, form]),
  )

export const replyFields: Readonly<Record<string, FieldForm>> = {
  ...formed(numbers, 'number'),
  ...formed(lists, 'list'),
}
