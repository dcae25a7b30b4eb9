import type { FieldForm } from '@/core/request'

/*
 * Servers send the same count or code as a number here and as a text there, and an empty list as null. Strict comparisons,
 * sums and loops would go wrong over it, so these fields have one form in the page, whatever comes. Where another field of
 * such a name is a text, the call says so: `{ fields: { type: 'text' } }`. `npm test` compares the names
 * with the types of all replies.
 */
const numbers = `
  accountingStatus accountStatus achievementAmount achievementAudit achievementType activeNum activeType activityCount
  activityId activityStr activityType activityVisit activityYesterdayVisit addPickAmount addPickCount addPickPrice
  advanceAmount afterAchievementOn afterAmount afterArrears afterAuditFailAmount afterAuditPassAmount afterReceivables
  afterRreceived aiYing aiYingCount aiYingTotal allCount allGrowNum allInviterPerson allowDelAuditPass
  allowEditAuditPass amount amountType apply_money apply_num arrangeId arrangeStoreId arrangeSubId arrars arrears
  arrivalCustomerNum arrivalNum auditStatus authorOrderTaking authStatus autoExecute autoSoundRecord average
  averageMoney averageSeconds avgnum backCount balance balanceNum bankId beforeAmount beforeArrears
  beforeAuditFailAmount beforeAuditPassAmount beforeReceivables beforeRreceived beforeType beginCount beginnerCount
  beginnerFinished beginnerPlanned beginnerSelectType beginnerStoreId beginNotSyncCount beginVideoCount
  beginVideoNotSyncCount behaviorType booked bottomEntryNum branchStoreId browDuration browerNum browse_record
  browseCount browseRecord browserNum browsGrowthType browsingNum businessType buyNum byImgId byShareNum byVideoIds
  cacheStatus canBeDelete cancelStatus canDelete capacity caseCategory caseNameHorizontalSetting caseNameIsShow
  caseNameVerticalSetting caseShowType caseType cashAccountId categoryId categoryId1 categoryId2 categoryIds
  categoryTitleShow1 categoryTitleShow2 categoryTitleShow3 centerArrears centerReceivables centerReceived changePeriod
  channelId channelRequired channelType checkId class_name classifyId clerkCount clerkId clerkid clerkStr clerkType
  clueCount codeType collectedTypeId collectNum columnStatus columnType commendNum commentNum consumpAmount contentId
  contentType cost count coupon_money coupon_threshold coupon_way courseId courseNum courseProgress courseProperties
  courseTotal courseType credit credits creditTotal currentCycleCustomerNum currentCycleOrderNum
  currentCycleValidCustomerNum customerCount customerGrowthType customerId customerNum customerScheduleInform
  customerStatus customerTotal cycle defaultAuditStatus delDetailIds delScenicIds delServiceIds delType departmentId
  departmentIds departmentStr departmentUpperId deposit deposit_discount depositInFinance designCount designerCount
  designerFinished designerPlanned detailId detailIds developerRequired dingPushStatus direct directSaleNum
  discount_money discountAmount downImgAfterDesigned downImgAfterRefined downImgAfterSelected downImgAfterTaked
  downImgType downloadId duration earnestMoney elseCount empNum enrollCount enrollNum entryNum erpOrderTotal
  errorCount errorNum examCount examId examQuestionId examStatus examTotal examUserId exchangeStatus exerciseCount
  exerciseTotal exploiter_id exportFolder exportNameRemark failNum favors feedBackId fileSize fillingMoney
  finishedCourseTotal finishNum fireWallStatus flowCount flowId followDay forbiddenCapacity forbiddenId formId free
  freeImport freeMemory freeSpace friends getNum giveAmount goods_id goods_num grade gradeStatus grow growNum
  handselMoney hasVideo haveNum height id imgId imgIsDownloadState imgNum importCount importId importStatus index
  innerCount intentionDegree interestingness invalidCustomerNum inviterUserId ipFixed is_get is_grounding isAccounting
  isActivedOrderSystem isBanner isClosed isCorrect isDel isEdit isForce isHomePage isHot isJump isLayerMask isLibrary
  isLocalCompress isManager isMaster isMember isMobile isMobileCode isNotDel isOk isOpenCustomerRemark isOtherTuan
  isPregnancy isRead isReceipt isRedPacket isScroll isSendMsg isSortable isStatistics isStoreDel isSync isSyncImg
  isUrgent isUse isUseSchedule isUsing isVisible isWatermark labelClassId labelId labelIdList lastCycleCustomerNum
  lastCycleOrderNum lastCycleValidCustomerNum laterMoney lecturerArr lookDesignCount lookDesignerScheduleStatus
  lookDesignerStoreId lookDesignerSubId lookDesignTotal lookRefinerCount lookRefinerScheduleStatus lookRefinerStoreId
  lookRefinerSubId lookRefinerTotal lossCustomerNum managerStr maximumCapacity memberAccount memberId menuId moduleId
  moduleLayout moduleNameHorizontalSetting moduleNameIsShow moduleNameVerticalSetting moduleStorey1 moduleStorey2
  moduleStorey3 moduleStyle money moneyAffiliation moneyTotal mustBindPhoneState myStoreTotal navigationLayout
  navigationShow needUpgrade newCustomerTotal newNum newStoreTotal newUserCount nocheduleStatua noDateIntention
  noProductCount notPassCredit notSyncImgNum notSyncVideoNum num Num objectLevel onlinePhotographer onlineStatus
  open_condition openUseSchedule order_money order_status orderAmount orderCount orderCustomerNum orderFrom orderId
  orderNumber orderPayNum orderReworkFrequency orderSystemAffirm orderSystemDelScheme originalType originCount
  originNotSyncCount originVideoCount originVideoNotSyncCount ossStatus otherPaymentInCrm otherPaymentInFinance
  overdue paidAmount parent_id parentChannelId parentId passCredit passNum passScore pay_money pay_status payAmount
  payMoney peaMory people percentage performanceTotal permissionUpdate photoCount photoNum photoScheduleStatus
  photoSchemeId photoStoreId photoTotal pictureNum planCount postCount printerType processType productCount productId
  productNum productPrice productStatus productTypeId progress purchasePrice pushId pushingCount qualityStatus
  questionId questionNum questionScore quotationState rank rankNum rate readingVolume realBrowserNum realDownNum
  receivables receiveCount received recommendNum recordCount referralNum referred refinedNum refinerCount
  refinerFinished refinerPlanned refund_money refundAmount refundStatus remainCapacity reservedNum responseStatus
  result resultRate returnCount returnGrowthType rightCount roleLevel rowId rowNum salaryType saleChanceCount saleId
  salesNum salesStatus saveNum scenicId scenicTypeId schedule score searchStatus selectCount selectExportSuffix
  selectHideOriginalImg selectImgStatus selectImgType selectIndex selectLookRefinerDateRequire selectNum
  selectRefinerStatus selectScheduleStatus selectStoreId selectTotal sendCount sendedCount sendNum sendProductType
  serviceAmount serviceCount serviceId serviceTotal serviceType serviceTypeId serviceTypeIds seryCount seryId
  seryPrice seryRelationIds seryTypeIds shareCount shareGrowthType shareNum shares shipping_status shotType
  showPremoney showProductPrice showSelectBall showSelectDialog showSelectKeyMap showShop showType sign_num signUp
  signUpNum signUps size sleepStatus sort sortType sorvanePaidAmount sorvaneYuyue stage status step stepId
  stepParentId stepType storeAttribute storeGroupId storeId storeNum storeTotal storeType storeVisit studyNum
  studyPlanTotal successImgNum successNum sumnum sumScore surplusGrowNum systemLuRu takedCount takedStoreId takedTotal
  takePhotoNum targetType teamId templateId templateValue threadNum timeLength timeTotal todayBrowsNum todayByShareNum
  todayCustomerNum todayDirectSaleNum todayOrderPayNum todayperiod todayReferralNum todayReturnNum todayShareNum
  todayStoreVisit topIndex total total_num totalAmount totalArrears totalAuditPassAmount totalBrowserNum totalCount
  totalCredit totalDays totalDigestionAmount totalDigestionMemberAmount totalDigestionOrderAmount totalDownNum
  totalDrainageAmount totalDrainageOrderCount totalElements totalIntegral totalMemberCount totalMemory totalNum
  totalOrderCount totalPages totalPeriod totalProductCount totalProductPrice totalPurchasePrice totalReasonCustomerNum
  totalSaleAmount totalSaleOrderCount totalScore totalSpace totalUnDigestionAmount totalUnDigestionMemberAmount
  totalUnDigestionOrderAmount tradeId triggerStatus type typeId unAiYingCount uncertainCustomerNum unFinishCount unit
  unLookDesignCount unLookRefinerCount unPhotoCount unReadNum unScheduleNum unSelectCount unSendCount unServiceCount
  unTakedCount upgradeStatus useCapacity usedSpace useNum userCount userCredit userId userNum userNumber userScore
  usersNumber useType valid validCustomerNum validNum validReselect validStatus verifyStatus versionStatus videoId vip
  visitCount visited visitorCount visits waitingNum watchNum watchTime websiteCollectNum websiteStatus
  wechatPushStatus width xiaoOrderNum yesterDayByShareNum yesterdayByShareNum yesterdayDirectSaleNum
  yesterDayDirectSaleNum yesterdayOrderPayNum yesterDayOrderPayNum yesterDayPaidAmount yesterdayReferralNum
  yesterDayReferralNum yesterDaySignUp yesterdayStoreVisit yesterDayStoreVisit yzNum zipLength zqNum`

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
