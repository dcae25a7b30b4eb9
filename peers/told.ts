import { usualColumns, type ColumnService } from '../facts/columns'
import { knownRights } from '../facts/rights'

/** What whoever signs in or enters a store is told; the page keeps it whole. */
const userRecord =
  'storeId clerkId clerkName account imgServer roleLevel storeGroupId departmentId storeType storeName storePhone loginType headUrl logo roleName isSyncImg freeImport importCount selectScheduleStatus authorOrderTaking storeAttribute erpToken universityToken touristsToken deviceNumber marketLoginInfo(code token isOffice userInfo(isManage)) easeToken serviceName service(serverId)'

/** Who does a piece of work, the main one first. */
const clerk = 'clerkId clerkName storeId isMaster'
const controlClerks = ['beginner', 'select', 'refiner', 'lookRefiner', 'designer', 'lookDesigner', 'sended']
  .map((post) => `${post}Clerks(${clerk})`)
  .join(' ')
/** A booked time to select or to look at photos. */
const appointment = `id storeId orderId growNum type status arrangeStartDate arrangeEndDate isUseSchedule arrangeStoreId arrangeClerks(${clerk})`

const orderClerks = `orderClerks(${clerk} name departmentId backgroundColor)`

/** One round of an order, in all lists that show orders. */
const orderRow = `orderId arrangeNum seryPrice arrears orderStatus clerkName orderNum openOrderTime orderSource channelName customerName customerMobile spouseName spouseMobile relaName orderType birthDay motherBirthday marryDateSolar seryName receivables beforeReceivables afterReceivables received beforeRreceived afterRreceived beforeArrears afterArrears discountAmount growNum allGrowNum photographerDate photographerUploadDate photographerStatus photographer dresser guidance beginnerDate beginnerUploadDate beginnerStatus beginner selectDate selectFinishDate selectStatus selectner refinerDate refinerUploadDate refinerStatus refiner designerDate designerUploadDate designerStatus designer designerCount takedTime bookingPickUp photographerTime originalPhotoNum refinedNum clothNum lookDesignerStatus beforeAuditPassAmount beforeAuditFailAmount afterAuditPassAmount afterAuditFailAmount totalAuditPassAmount customerBirthday spouseBirthday birthday expectedDay marryDate urgentDate isUrgent mvStatus photoAssistant dresserAssistant lookRefiner lookDesigner sendedName sendedName2 takedName serviceTypeName businessName promoterName promoterMobile seryLabel address developer createrName beginnerPlanDate selectPlanDate refinerPlanDate designerPlanDate predictSendedTime sendedTime sendedTime2 predictBackTime backTime takedTime2 predictPostTime postTime predictReceiveTime receiveTime rongCount rongUploader duibiCount duibiUploader paibanCount paibanUploader storeId serviceType grow takePhotoNum customerId ${orderClerks} id beginnerStoreId serviceTypeId motherMobile lookRefinerStatus pushYunStatus beginImgCount beginnerId photoId arrangeId originImgCount photographerId dresserId guidanceId refinerId designerId dayId scenicName designImgCount lookRefinerTime selectTime lookRefinerFinishDate isImgExist refineImgCount lookDesignerFinishDate lookDesignerTime selectImgStatus dorenSelectImg lookDesignerStoreId lookRefinerStoreId`

/** A package as it is stored: by rounds, and flat. */
const packageSpot =
  'id growNum seryId storeId scenicId scenicName scenicType scenicTypeId type level scenicPrice originalPhotoNum ruDi ruCe refinedNum pNumber styleGroups clothGroups clothNum clothRemark studioId remark'
const packageProduct =
  'id growNum seryId storeId productId productName productPrice productType productTypeId imgUrl source moneyAffiliation pNumber productNum remark'
const storedPackage = `
  id seryId storeId seryName seryPrice advanceAmount originalPrice falseBrowserNum falseSaleNum serviceTerm viewOriginal viewPreliminary viewIntensive viewDesign imgUrls coverUrl seryRelationIds seryRelations(id seryId seryName coverUrl seryType advanceAmount seryPrice growNum bottomEntryNum entryNum) seryTypeIds seryLabelId seryLabel amountType seryServiceTypes(serviceTypeId serviceTypeName serviceType) seryDetails seryGrowScenics(growNum seryId seryScenics(${packageSpot})) seryGrowProducts(growNum seryId seryProducts(${packageProduct})) seryGrowServiceProducts(growNum seryId seryServiceProducts(${packageProduct} productTypeName orderServiceClerks(clerkName))) takePhotoNum seryTypeId parentCode parentType parentTypeCode orderType seryAbstract seryDetail tsorvaneSeryDetail(clothing clothingDescription inScene outScene sceneDescription others other) suitAge isUseCoupon isDownloadOriginalPhoto isOnlineBook showMoney price entryNum bottomEntryNum refinedNum originalPhotoNum sorvaneSeryScenics(${packageSpot}) productList(growNum scenicName products(${packageProduct} name num pnumber discountUnitPrice)) products(${packageProduct})`.trim()

const card =
  'id storeId storeName customerId cardNumber name mobile chargeType totalAmount received giveAmount arrears balance consumpAmount payMethodId payMethod createTime remark memberClerks(clerkId clerkName isMaster)'
const cardDocument = `member(${card}) customer(wechatNumber address province city country provinceName cityName countryName sourceId sourceType) babyList(babyName babyBirthday babySex isBorn isLunar isLeapMonth babyStature babyWeight childBrith)`

/** Whatever the columns of a list can show: only shops for children and for weddings have no use for some. */
const columnsOf = (service: ColumnService, ...types: (number | '')[]) => {
  const columns = types.flatMap((type) => usualColumns(service, type, { storeType: 2 }))
  return [...new Set(columns.map(({ columnCode }) => columnCode))].join(' ')
}

/**
 * What the real services are known to answer, beside code and message: `data(id name)`. Where an address has several
 * answers, by what is sent, it has the fields of all. Where two services answer under one address, each in its own way, a
 * line begins with the address of the service. `children+` holds more of what it stands in. `*` stands for files, and for
 * fields that nobody has named; `docs/own-requests.md` says which of them the client reads. Whatever else the demo studio
 * tells, and every address that isn't here, is its own: a studio that is opened `plain` leaves it out, and the page does
 * without. What only users' browsers load stands here too: pages, programs and files of other makers.
 */
export const knownAnswers = `
AreaInfo/List  data(value label children+)
WithdrawalRecord/balanceOfPay
WithdrawalRecord/txRecord
achievement/exportAchievements  data
achievement/getAchievementSetting  data(type status masterRate slaveRate settingItems(clerkType rate) id beforeType) message
achievement/getAchievementSettingByOrder  data(status settingItems(clerkType rate clerks(clerkId clerkName clerkType departmentId status)) selectClerks(clerkId clerkName id))
achievement/getAchievementSettingByOrderNew  data(status settingItems(clerks(clerkId clerkName clerkType scenicName departmentId rate status) clerkType) selectClerks(clerkId clerkName id))
achievement/getAchievementTotal  data(title(sumAmount fullPayment earnestMoney qianQiAmount addPickPrice beforeMemeberAmount afterMemberAmount memberKakou memberBack memberAcount beforeRefund serviceRefund otherRefund) cardTotal(*))
achievement/getAchievements  data(page(totalElements content(flowId serviceId storeId collectionType status payee received payMethod paymentTime remark serviceName serviceReceiptPrice growNum auditStatus achievementType arrears ${columnsOf('order', 42)})))
achievement/getAchievementsByFlowId  data(id clerkId clerkName departmentId rate isMaster clerkType achievementType)
achievement/getAchievementsByFlowId/service  data(serviceId serviceName serviceReceiptPrice collectionReceived achievements(id clerkId clerkName departmentId rate collectionReceived serviceName serviceId serviceReceiptPrice tradeId productNum clerkType isMaster achievementType))
achievement/getClerkAchievementTotal  data(list(*) qs(*))
achievement/updateAchievementSetting
achievement/updateAchievementSettings
achievement/updateAchievementsByFlowId
achievement/updateAchievementsByFlowId/service
activity/signUpList  data(list(id auditStatus salesStatus activityType detailName detailPhone) totalCount) isPermission(auditstatusUpdate blacklistAdd)
album/activity/albumActivityInfo/:  data(id activityType storeName storeAddress storePhone shareTitle shareIco originUrl activityStime activityEtime backgroundColor backgroundMusic mergeRight rightsUrl friendRightsList(inviterPersonNum productIds) isStatistics activityStatus userPhone seryId allowSave luckBagRightsUrl payType shareRights tabId bgmType backgroundMusicModel activityDescription preOrderId preGrowNum preSource bannerInfos(bannerUrl originImgUrl width height) firstImageUrl firstOriginImageUrl firstImageWidth firstImageHeight lastImageUrl lastOriginImageUrl lastImageWidth lastImageHeight)
album/activity/lastAlbumActivityInfo  data(id activityType storeName storeAddress storePhone shareTitle shareIco originUrl activityStime activityEtime backgroundColor backgroundMusic mergeRight rightsUrl friendRightsList(inviterPersonNum productIds) isStatistics activityStatus userPhone seryId allowSave luckBagRightsUrl payType shareRights tabId bgmType backgroundMusicModel activityDescription preOrderId preGrowNum preSource bannerInfos(bannerUrl originImgUrl width height) firstImageUrl firstOriginImageUrl firstImageWidth firstImageHeight lastImageUrl lastOriginImageUrl lastImageWidth lastImageHeight)
album/activity/save
analyse/channel/list/customer  data(${columnsOf('customer', 51)})
analyse/channel/list/customer/export
analyse/channel/list/fee  data(${columnsOf('customer', 53)})
analyse/channel/list/fee/export
analyse/channel/list/order  data(${columnsOf('customer', 52)})
analyse/channel/list/order/export
analyse/channel/list/total  data(${columnsOf('customer', 54)})
analyse/channel/list/total/export
analyse/channel/recent  data(cycleCustomerCountData(currentCycleCustomerNum lastCycleCustomerNum currentCycleValidCustomerNum lastCycleValidCustomerNum) cycleOrderCountData(currentCycleOrderNum lastCycleOrderNum) cycleExtremeChannelCustomerCostData(*) cycleExtremeChannelValidCustomerCostData(*) totalChannelFee)
analyse/clerk/list/reason  data(clerkName customerNum invalidCustomerNum lossCustomerNum uncertainCustomerNum)
analyse/clerk/list/reason/export
analyse/clerk/list/total  data(${columnsOf('customer', 55)})
analyse/clerk/list/total/export
analyse/reason/list/customer  data(invalidCustomerNum lossCustomerNum uncertainCustomerNum totalReasonCustomerNum invalidCustomerReasonList(reasonName customerNum clerkDataAnalyseList(clerkName customerNum id)) lossCustomerReasonList(reasonName customerNum clerkDataAnalyseList(clerkName customerNum id)) uncertainCustomerReasonList(reasonName customerNum clerkDataAnalyseList(clerkName customerNum id)))
analyse/search/param  data(channelList(id name subList+) intentionList(id name) shotTypeList(id dictName value) clerkList(id name subList+))
api-sorvane-studio/article/reprintedArticles  data(id title summary pictureUrl description sourcesDetail)
app/activityinfo/activityMsg  data(storeVisit todayStoreVisit yesterdayStoreVisit byShareNum todayByShareNum yesterdayByShareNum orderPayNum todayOrderPayNum yesterdayOrderPayNum directSaleNum todayDirectSaleNum yesterdayDirectSaleNum referralNum todayReferralNum yesterdayReferralNum datas(clerkName browseCount enrollCount directSaleNum referralNum amount) yesterDayStoreVisit yesterDayByShareNum yesterDayOrderPayNum)
app/activityinfo/delete/:
app/activityinfo/detail/:  detailList(columnText)
app/activityinfo/list  list(list(id) totalCount)
app/activityinfo/listByActivityIdPc  page(totalCount list(money(status money) people(nick_name name detailName crate_time money status)))
app/activityinfo/salesUpdate
arrange/addPhotoVisit
arrange/checkArrangeClerkTime
arrange/checkLookRepaireStatus  data(isOk)
arrange/checkLookScheduleClerkTime  data(type msg)
arrange/checkPhotoClerkTime  data(type msg)
arrange/deleteScenicPhotoArrange
arrange/getChangeRecord  data(content(updateStartTime updateEndTime lastStartTime lastEndTime) totalElements)
arrange/getMvInfo  data(mvStatus growNum cameramanClerks(clerkId clerkName name phone storeId isMaster) editorClerks(clerkId clerkName name phone storeId isMaster) producerClerks(clerkId clerkName name phone storeId isMaster))
arrange/getOrderArrangeByOrderId  data(scenicPhotoArrangeInfos(photoArrange(photographerStartDate photographerEndDate id orderId growNum storeId photoStoreId scenicId scenicId2 scenicName scenicType serviceType serviceTypeId serviceTypeName photographerStatus isUseSchedule dayId teamId teamName address studioId studioName clothNum remark operatorTime) photographerClerks(${clerk}) photoAssistantClerks(${clerk}) dresserClerks(${clerk}) dresserAssistantClerks(${clerk}) guidanceClerks(${clerk}) guidanceAssistantClerks(${clerk}) selectClerks(${clerk}) inviteClerks(${clerk}) netSalesClerks(${clerk}) photographerId remark imgUrl) photoArranges(photoStoreId scenicType serviceType serviceTypeId serviceTypeName photographerStartDate photographerEndDate isUseSchedule address clothNum remark orderId id photographerDate dayId photographerId dresserId guidanceId studioId studioName teamId teamName photographer photographerStatus growNum scenicName scenicId storeId) selectners(${appointment}) arrangeControlInfo(orderArrangeControl(orderId growNum beginnerDate refinerDate designerDate predictSendedTime selectStoreId lookRefinerStoreId lookDesignerStoreId) ${controlClerks}) orderArrange(bookingPickUp takedClerks(${clerk}) takedStoreId) lookRefiners(${appointment}) lookDesigners(${appointment}) id orderId growNum orderType beginnerId beginnerDate selectId selectDate refinerId refinerDate designerId designerDate photographerStatus beginnerStatus)
arrange/getOrderArrangeClerk  data(beginnerClerks(clerkId clerkName name phone storeId isMaster) refinerClerks(clerkId clerkName name phone storeId isMaster) designerClerks(clerkId clerkName name phone storeId isMaster))
arrange/getOrderArrangeClerkCount  data(total arrangeClerkCountList(clerkName beginnerCount refinerCount designerCount sendedCount))
arrange/getOrderArrangeInfo  data(arrangeControlList(arrangeNum serviceTypeName customerName customerSex customerMobile orderArrangeControlInfo(orderArrangeControl(orderId growNum beginnerDate refinerDate designerDate predictSendedTime) ${controlClerks})))
arrange/getOrderArrangeSub  data(id arrangeStartDate arrangeEndDate status)
arrange/getPhotoVisitInfo  data(page(content(*) totalElements) orderCount)
arrange/saveOrderArrangeSub
arrange/update/upload/date
arrange/update/upload/status
arrange/updateAiyingArrange
arrange/updateOrderArrange
arrange/updateOrderArrangeControl
arrange/updateOrderArrangeControlList
arrange/updatePhotoArrange
article/reprintedArticles  data(id title summary pictureUrl description sourcesDetail)
banner/createPicture
banner/delete/:
banner/findById/:  data(id bannerName type status isJump url imgUrl)
banner/pictureList  data(content(id type banner_name url imgUrl status sort create_time) totalElements pageable(pageNumber pageSize) hasVideo)
banner/updateSort/:/:
banner/updateStatus/:/:
bgm/addDict
bgm/bgmList  bgmList(list(id bgmName bgmUrl type dictValue status isLibrary originStoreName createTime storeId isUse) totalCount)
bgm/createBgm
bgm/createBgmBySample
bgm/delete/:
bgm/deleteData
bgm/getBgm  data(dict id bgmList(bgmName bgmUrl))
bgm/getData  data(id value)
bgm/updateBgmStatus
blacklist/addCustomer
blacklist/delCustomer
blacklist/getAllBlackList  data(list(id name phone remark createTime) total) isPermission(blacklistAdd blacklistDelete)
channel/delete/:
channel/fee/list  data(channelId channelName channelFee isVisible *)
channel/fee/list/export
channel/fee/row/list  data(rowId isVisible)
channel/fee/row/save
channel/fee/save
channel/list  data(content(id channelName channelType status sort parentId exploiter_id exploiterName) totalElements)
channel/save
channel/sync  data(*)
channel/tree/list  data(id name status type subList(name id) value)
clerk/page/num/config/config/change
clerk/page/num/config/info  data
clerkSchedule/addLeaveType
clerkSchedule/cancelLeave
clerkSchedule/getClerkLeaveInfos  data(clerkId clerkName dayLeaves(date week leaveName leaveId))
clerkSchedule/getClerkScheduleInfos  data(clerkName departmentName daySchedules(count))
clerkSchedule/saveLeaveRecord
groupOrderSystem/cloud/getSignedUrl  data(dir policy accessId callback signature storeId clerkId)
storeApi/cloud/getSignedUrl  data(host dir policy accessId callback signature tableName fieldName OSSAccessKeyId success_action_status x:table_name x:field_name)
common/auth/:
communicateStatus/delete/:
communicateStatus/list  data(id communicateName backgroundColor communicateType status sourceType)
communicateStatus/save
customer/allot
customer/batchUpdateChannel
customer/cancelCheck
customer/check
customer/count  data(*)
customer/customColumn/list  data(columnCode columnName columnStatus width isSortable sort desc fixed)
customer/customColumn/save
customer/delete
customer/department/list  data(*)
customer/detail/:  data(customerId createTime storeId provinceName cityName countryName channelName purificationId purificationName netSalesId netSalesName clerkId clerkName secondStatus secondStatusName name mobile wechatNumber occupation birthday address sex spouseName spousePhone spouseBirthday province city country promoterName promoterPhone promoterWeixin promoterRemark shotType shotTypeCode marryDate marryDateLunar marryIsLeapMonth expectedDay isPregnancy intentionDegree channelParentId channelId budget predictTransactionTime level siteId exploiterId exploiterName babyList(babyName babySex isBorn babyBirthday isLunar isLeapMonth babyStature babyWeight) validStatus operation firstStatusCode checkInfo(checkId) auditStatus isEdit activityOrderId isArrival arrivalTime firstArrivalTime isMobile isMember customerNumber lastOrderTime)
customer/dynamic/list/:  data(date recordList(browsTime behaviorDescription behaviorType contentName browDuration interestingness))
customer/dynamic/list/:/:/:  data(date recordList(browsTime behaviorDescription behaviorType contentName browDuration interestingness))
customer/erpOrder/arrangeInfo/:/:  data(orderPhotoArrangeInfo(*))
customer/erpOrder/growInfo/:  data(growNum)
customer/erpOrder/hairPiece/:/:  data(*)
customer/erpOrder/imgInfo/:/:  data(*)
customer/export
customer/fishBySeas
customer/follow/scope  data(id value)
customer/import  data(failNum)
customer/label/delete/:
customer/label/list/:  data(id labelId labelName)
customer/label/save
customer/list  data(content(customerId mobile wechatNumber mobileStatusColor wechatStatusColor fontColor backdropColor notEdit checkInfo(checkId) ${columnsOf('customer', '')}) totalElements)
customer/member/Info/:  data(memberCardInfo(totalAmount consumpAmount balance giveAmount arrears totalIntegral createTime) memberConsumeList(paymentTime content))
customer/merge/save
customer/move/seas
customer/operation  data(orderId)
customer/operation/list/:  data(operationTime operationUserName operationContent)
customer/order/list  data(orderId orderNum)
customer/orderedTransfer
customer/remark/list/:  data(createTime createUserName remarkContent remarkImgList)
customer/remark/save
customer/remind/count  data(unReadNum)
customer/remind/deleteAll
customer/remind/deleteById/:
customer/remind/list  data(totalPages content(remindContent id remindType remindTime customerId firstStatusCode secondStatusName number channelName name mobile wechatNumber) totalElements)
customer/remind/read/:
customer/remind/readAll
customer/save
customer/searchParams  data(channelList(id name status subList(id name)) organizationList(id name status subList+) intentionList(id name) exploiterList(clerkId clerkName) purificationList(clerkId clerkName) netSalesList(clerkId clerkName) salesList(clerkId clerkName) mobileStatusList(id communicateName backgroundColor) wechatStatusList(id communicateName backgroundColor))
customer/seas/list  data(content(customerId customerNumber updateTime channelName customerName mobile wechatNumber secondStatusName exploiterName intentionDegreeDescribe remarkContent) totalElements)
customer/secondStatus/list/:  data(id statusCode statusName)
customer/tab/count  data(*)
customer/tab/list  data(id statusCode statusName)
customer/transfer
customer/update
customer/updateCommunicateStatus
data/recentData  data(*)
data/select/activity  data(*)
data/select/clerk  data(id name subList+ type)
data/table/activity  data(*)
data/table/clerk  data(*)
data/table/clerk/avg  data(*)
data/table/customer  data(*)
data/table/customer/export
demo/:  *
demo/:/:  *
demo/:/:/:  *
demo/:/:/:/:  *
dict/delete/:
dict/list  data(id dictName dictCode serviceType type sort status)
dict/page/list  data(content(id dictName sort status) totalElements)
dict/save
doorTeam/:
doorTeam/export
doorTeam/get/:  data
doorTeam/list  data(content(id teamName photographerId photographer dresserId dresser guidanceId guidance beginnerId beginner selectId selectner refinerId refiner designerId designer) totalElements)
doorTeam/save
download/list  data(totalElements content(id zipName fileSize downloadUrl type clerkName createTime status exportFolder downloadRecord(id downloadId fileName deviceId createTime updateTime status)))
download/saveDownloadRecord
erp/look/saveLookRepaire
evaluate/addRewardPunishment
evaluate/addStage
evaluate/addTag
evaluate/addTagClerk
evaluate/delRewardPunishment
evaluate/delTag
evaluate/exportGetRewardPunishmentList  data
evaluate/exportItemList  data
evaluate/exportfindBaClerkId  data
evaluate/findBaClerkId  data(totalElements content(scoreList(*) tagClerks(id storeId stage clerkType tagName1 tagName2 tagName3 status) sumScore))
evaluate/findEvaluateById  data(id status stage imgUrls scores(clerkType name1 name2 name3 score1 score2 score3))
evaluate/findItemRule/:  data(gradeStatus qualityStatus gradeWordNum gradeWordScore gradeImgNum gradeImgScore qualityScoreOne qualityScoreTwo qualityScoreThree)
evaluate/getRewardPunishmentList  data(totalElements content(id relatedEmployeeId relatedEmployeeName type reason amount executeWay executeTime executeUserId executeUserName costBelong remark imgUrlList relatedEmployeeEchoData executeUserEchoData))
evaluate/itemList  data(totalElements content(clerkid avgnum count sumnum))
evaluate/list  data(totalElements content(id status stage imgUrls))
evaluate/stageList  data(stage stageName status storeId list1(id tagName status type stage storeId) list2(id tagName status type stage storeId) list3(id tagName status type stage storeId) clerkList(clerkType))
evaluate/tagClerkList  data(id storeId stage clerkType tagName1 tagName2 tagName3 status)
evaluate/updateEvaluate
evaluate/updateItemRule
evaluate/updateTag
evaluate/updateTagClerk
excel/export/list  data(totalElements content(operationType clerkName createTime filePath status))
excel/export/photoOrder
excel/export/serviceOrderByOrder
excel/export/serviceOrderByProduct
export/order/:
factory/add
factory/delete
factory/list  data(id factoryName province provinceName city cityName country countryName address userName mobile storeId isDel)
factory/update
feedback/addFeedBack
feedback/exportList  data
feedback/getFeedBackList  data(totalElements content(id storeId clerkId clerkName serverId serverName moduleId moduleName type status question imgUrls videoUrl notices remark finishTime))
feedback/updateFeedBack
file/downloadfile/:
file/uploadImgs/:  data
file/uploadfile
finance/exportDigestionMembers  data
finance/exportDigestionOrders  data
finance/exportUnDigestions  data
finance/getDigestionMembers  data(title(totalDigestionAmount totalDigestionOrderAmount totalDigestionMemberAmount totalOrderCount) pages(content(customerId cardNumber customerName customerMobile consumpAmount balance giveAmount totalAmount) totalElements))
finance/getDigestionOrders  data(title(totalDigestionAmount totalDigestionOrderAmount totalDigestionMemberAmount totalOrderCount) pages(content(orderId orderNum createTime orderSource orderType channelName customerName customerMobile seryLabel seryType babyName birthday ecpectedDate marryDate seryName seryPrice received serviceAmount addPickAmount totalAmount) totalElements))
finance/getMemberFlows  data(orderNum seryName received collectionType clerkName payMethod payee paymentTime remark)
finance/getOrderFlows  data(orderNum seryName received collectionType clerkName payMethod payee paymentTime remark)
finance/getUnDigestionList  data(title(totalUnDigestionAmount totalUnDigestionOrderAmount totalOrderCount totalUnDigestionMemberAmount totalMemberCount totalDrainageAmount totalDrainageOrderCount totalSaleAmount totalSaleOrderCount) pages(content(storeName customerType chanelName customerName customerMobile customerBirthday totalAmount consumpAmount balance allGrowNum surplusGrowNum surplusType lastOrderCreateTime overOrderDay lastPhotographerTime overPhotogarpherDay ecpectedDate) totalElements))
friend/activity/activity/:  data(id activityType storeName storeAddress storePhone shareTitle shareIco originUrl activityStime activityEtime backgroundColor backgroundMusic mergeRight rightsUrl friendRightsList(inviterPersonNum productIds) isStatistics activityStatus bgmType backgroundMusicModel bannerInfos(bannerUrl originImgUrl) hasOrder isShow payPrice isFree)
friend/activity/lastFriendActivityInfo  data(id activityType storeName storeAddress storePhone shareTitle shareIco originUrl activityStime activityEtime backgroundColor backgroundMusic mergeRight rightsUrl friendRightsList(inviterPersonNum productIds) isStatistics activityStatus bgmType backgroundMusicModel bannerInfos(bannerUrl originImgUrl) hasOrder isShow payPrice isFree)
friend/activity/saveActivity
generateUrlKey  data
generator/activityinfo/activityInfo/:  data(activityInfo(bgmType backgroundMusic activityPageNum activityPageBrowse activityPrice activityPagePrice sharePrice shareTitle shareText shareIco activityStime activityEtime isShow isOtherTuan isRedPacket activityText payPrice goodsNum shareRights astrictNum buyNum) bannerInfo(bannerUrl) activityStoreEntities(storeName storePrive storePhone) activityRuleEntity(activityMinNum activityPrice) activityColumnEntities(columnType columnName labelName optionOne optionTwo readonly label des))
generator/activityinfo/save  id
generator/activityinfo/updateIsShow1/:/:
generator/orderinfo/export
generator/store/upload
goldDataForm/submit/:  *
img/batchExport
img/checkServer  data(isForce serverUpgradePlan(id planUpgradeTime) exportFolder needUpgrade totalSpace usedSpace freeSpace threadNum totalMemory freeMemory osName osVersion ip upgradeStatus storeId serverId)
img/clearDiskImg
img/export
img/getDiskSpace  data(freeSpace)
img/import
img/importPhotos
img/newImportImgsSync  data(successImgNum errorNum errorMsg)
img/packages/:/:  *
img/pushYun
img/pushYunZip
img/upgradeServer
imgServer/addFreeImport
imgServer/checkUpgradeStatus  data(needUpgrade)
imgServer/delayUpgrade
imgServer/getImportCount  data
imgServer/getStoreImportingCount  data(count topRecords(id))
imgServer/savePushYunRecords  data(id orderId growNum)
imgServer/updateOrderArrange
imgServerMonitor/cancelTop
imgServerMonitor/exportServerStores  data
imgServerMonitor/exportStoreList  data
imgServerMonitor/getErrorRecords  data(filePath errorReason offlineImg offlineThumbnail2)
imgServerMonitor/getServerStores  data(totalElements content(id storeId imgServer imgServerVersion threadCount importCount imgUpdatePort jarPath uploadPath pathSize pathIndex createUser updateUser remoteAccount remoteCode remark fireWallStatus sleepStatus autoExecute ipFixed upgradeStatus totalSpace freeSpace))
imgServerMonitor/getUploadIngRecords  data(id orderNum customerName storeName clerkName type status pushType stageName importStatus uploadTime startTime finishTime imgNum finishNum successNum errorNum syncStoreName topIndex)
imgServerMonitor/getUploadRecords  data(content(id orderNum customerName storeName clerkName type status pushType stageName importStatus uploadTime startTime finishTime imgNum finishNum successNum errorNum syncStoreName topIndex) totalElements)
imgServerMonitor/saveServerStores
imgServerMonitor/toTop
imgServerMonitor/updateImgUploadRecord
intention/info/:  data(id intentionDegree intentionDescribe changePeriod unit followDay noDateIntention canBeDelete shotType storeId createTime)
jia/activity/activityIsHide  data(columnCode columnName columnStatus width sort)
jia/activity/auditStatus/:/:
jia/activity/exchange
jia/activity/exchangeList  data(list(id name phone productName inviterPersonNum allInviterPerson exchangeStatus receiveTime clerkName) total)
jia/activity/exchangeShow  data(name inviterPersonNum)
jia/activity/findList  data(amountData(activityVisit activityYesterdayVisit byShareNum yesterDayByShareNum signUp yesterDaySignUp paidAmount yesterDayPaidAmount) PageData(list(id activityType activityStatus shareTitle shareIco isStatistics permissionUpdate ${columnsOf('marketing', '')}) total))
jia/activity/getCreator  data(id name)
jia/activity/getStoreClerk  data(id name)
jia/activity/isStatistics/:
jia/activity/orderUpdate
jia/activity/saveReturn
jia/activity/updateActivityIsHide
jia/activity/updateOrderUser
jia/common/getQrCode  data
jia/common/getSery  seryList(id seryName)
jia/friend/product/addProduct
jia/friend/product/deleteProduct
jia/friend/product/deleteReceiveById
jia/friend/product/productList  data(list(id name url productCount receiveCount createDate isShow elseCount) total)
jia/friend/product/productNameList  data(name)
jia/friend/product/receiveList  data(list(id headUrl nickName name mobile createDate clerkName) total)
jia/table/allActivityTableData  data(*)
jia/table/allActivityTableList  data(list(orderId auditStatus salesStatus activeType detailName detailPhone sourceName shareTitle isEdit) total) isPermission(auditstatusCheck auditstatusUpdate blacklistAdd)
jia/table/allActivityTableListExport  data
jia/table/exportProductList
jia/table/getClerkInfo  data(id value clerks(id value))
jia/table/singleOrderImport
jia/trash/delete
jia/trash/list  data(list(id activityType shareTitle userPhone createTime clerkName activityStime activityEtime) total)
jia/trash/recover
jia/trash/recoverMore
manager/order/save
manager/order/storeList  data(storeId storeName userId account)
market_c_new/renren-fast/generator/store/upload
menu/column/getList  data(columnCode columnName columnStatus sort width fixed isSortable isFilter)
menu/column/list  data(columnName columnValue)
menu/column/save
menu/column/saveColumns
mini/official/website/setting/updateSettingByStoreId
mpOrder/getQrCode  data
object/copy/:
object/create
object/delete/:
object/edit
object/list/activity  data(type typeName activityList(id title startTime endTime))
object/list/clerk  data(id name subList+ type)
object/list/department  data(id name subList+ type)
object/search  data(id objectType objectStandard objectLevel objectTitle objectNum startTime activityId activityStr activityTitle managerId managerStr managerHeadUrl levelName resultRate isCurrent objName children+ departmentId departmentStr clerkId clerkStr)
orderCase/add
orderCase/batchAddModule
orderCase/batchSyncOrderCase
orderCase/delCaseList
orderCase/edit
orderCase/fullSyncOrderCase
orderCase/getCaseByModuleId  data(id caseName status coverUrl microCoverUrl caseNameVerticalSetting caseNameHorizontalSetting caseNameIsShow)
orderCase/getCaseInfo  data(id caseName moduleVoList(moduleId moduleName) websiteModuleVoList(moduleId moduleName) pictureUrls videoUrls sortType coverUrl microCoverUrl status websiteStatus sort orderLabelVoList(id labelName isSelected) caseNameIsShow caseNameHorizontalSetting caseNameVerticalSetting createTime collectNum collectRatio saveNum saveRatio websiteCollectNum websiteCollectRatio caseSize moduleList)
orderCase/getCaseList  data(list(id caseName coverUrl moduleVoList(moduleName moduleId) orderLabelVoList(labelName id) createTime collectNum collectRatio saveNum saveRatio microCoverUrl websiteModuleVoList(moduleId moduleName) websiteCollectNum websiteCollectRatio status websiteStatus) total)
orderCase/removeCaseRelevance
orderCase/setCaseStatus
orderCollect/addClassify
orderCollect/classifyList  data(id classifyName status)
orderCollect/delClassify
orderCollect/updClassify
orderHome/getModuleSetting  data(navigationLayout navigationShow showType picturePcUrlList videoPcUrl pictureIpadUrlList videoIpadUrl templateValue)
orderLabel/add
orderLabel/delLabels
orderLabel/findList  data(labelClassName orderLabelVoList(id labelName isSelected))
orderLabel/findListByLabelClass  data(id labelName labelClassId)
orderLabelClass/add
orderLabelClass/delete
orderLabelClass/edit
orderLabelClass/findList  data(id labelClassName labelList(id labelName labelClassId))
orderManual/create
orderManual/delete/:
orderManual/findById/:  data(id className title icon status content)
orderManual/list  data(id class_name icon title status create_time)
orderManual/updateStatus/:/:
orderModule/add
orderModule/delete
orderModule/edit
orderModule/getModuleTree  data(moduleId moduleName secModuleMapList+ lastModule)
orderModule/getOrderModuleByParentId  data(moduleId moduleName moduleNameEn coverUrl iconUrl status description parentId level sort moduleStorey caseShowType moduleStorey1 moduleStorey2 moduleStorey3 categoryTitleShow1 categoryTitleShow2 categoryTitleShow3 isHomePage moduleLayout isLayerMask moduleNameIsShow moduleNameHorizontalSetting moduleNameVerticalSetting moduleStyle storeId)
orderModule/sort
orderModule/syncOrderModule
photoScheme/addTemplate
photoScheme/addTemplateType
photoScheme/delTemplate
photoScheme/delTemplateType
photoScheme/editTemplate
photoScheme/getOrderSchemeList/:/:  data(imgUrl)
photoScheme/setTemplateStatus
photoScheme/templateTypeList  data(id typeName list(id typeName status createName createTime) status createName createTime)
photoScheme/updTemplateType
pre/activity/lastPreActivityInfo  data(id activityType storeName storeAddress storePhone shareTitle shareIco originUrl activityStime activityEtime backgroundColor backgroundMusic mergeRight rightsUrl friendRightsList(inviterPersonNum productIds) isStatistics activityStatus userPhone seryId allowSave luckBagRightsUrl payType shareRights tabId bgmType backgroundMusicModel activityDescription preOrderId preGrowNum preSource activityStyle bannerInfos(bannerUrl originImgUrl))
pre/activity/preActivityInfo/:  data(id activityType storeName storeAddress storePhone shareTitle shareIco originUrl activityStime activityEtime backgroundColor backgroundMusic mergeRight rightsUrl friendRightsList(inviterPersonNum productIds) isStatistics activityStatus userPhone seryId allowSave luckBagRightsUrl payType shareRights tabId bgmType backgroundMusicModel activityDescription preOrderId preGrowNum preSource activityStyle bannerInfos(bannerUrl originImgUrl))
pre/activity/save
pre/file/upload  ossPath width height
pre/file/upload2  data
pre/file/upload6  data
process/addProcessPlan
process/deleteProcessPlan
process/exportList  data
process/getNewProcessControlRules  data(id planId stepId1 timeType day stepId2)
process/getOrderList  data(content(${orderRow} ${columnsOf('order', 28, 29, 31, 32, 33, 34, 35, 74, 75, 36, 37, 38, 76)}) totalElements)
process/getOrderListChildCount  data
process/getOrderListCount  data(*)
process/getProcessPlan  data(id planId storeId planName)
process/getProcessSteps  data(startTypes(step name) endTypes(step name disabled))
process/getServiceTypeByPlan  data(planId serviceId)
process/getWarnSettings  data(id remark status day)
process/saveProcessRule
process/updateProcessPlan
process/updateServiceTypePlan
process/updateWarnSetting
product/addProduct
product/addProductCategory
product/delete
product/deleteProductCategory
product/dict/add
product/dict/del/:
product/dict/findArticleDict  data(id childMap(id parentId value))
erpApi/product/dict/getData  data(id value storeId dictName dictCode orderType dicts(id value) isDel)
kestrow_open_platform/product/dict/getData  data(id value dictName dictCode orderType dicts(id value parentCode storeId) isNotDel)
product/dict/insertCustomerCome
product/dict/title  data(id sampleTitle)
product/dict/updateSort/:/:
product/getList  data(id productName productPrice pNumber imgUrl productType productTypeId productId remark content(purchasePrice categoryId productTypeId factoryId id productName productPrice imgUrl categoryName productType pNumber remark status sourceStoreName price pnumber) totalElements storeId price pnumber)
product/getProductCategory  data(categoryList(id categoryName innerCount productTypes(productTypeId productType)) productTypes(id value))
product/getProductInfo/:  data(id productName productPrice purchasePrice imgUrl categoryId categoryName productTypeId productType pNumber remark factoryId status sourceStoreName)
product/goodOrder/ImageBase64  data
product/goodOrder/order/deliver
product/goodOrder/order/update
product/goodOrder/orderList  data(content(order_no activity_title goods_name payment_type goods_num order_money pay_money pay_time refund_money order_status pay_status shipping_status buyer_message nickname receiver_name receiver_mobile receiver_province receiver_city receiver_district receiver_address goods_id) totalElements)
product/scenic/delete/:
product/scenic/list  data(id scenicId scenicName scenicTypeId scenicType level type)
product/scenic/save
product/scenic/type/delete/:
product/scenic/type/list  data(id scenicType storeId)
product/scenic/type/save
product/sery/addSery
product/sery/addSeryType
product/sery/beforeSave
product/sery/deleteSeryById
product/sery/deleteSeryType
product/sery/editSery
product/sery/findByStoreId  data(id seryName)
product/sery/getBeforeSave  data(serviceTypeIds ${storedPackage})
product/sery/getSeryById  data(${storedPackage})
product/sery/getSeryTypeList  data(id seryType rank isDel)
product/sery/getSeryViewImgs  data
product/sery/getStoreAllSeryTypeList  data(id seryLabel children+)
erpApi/product/sery/list  data(pages(content(id seryId seryName coverUrl seryType advanceAmount seryPrice growNum bottomEntryNum entryNum createTime seryLabel sourceStoreName serviceTypeName originalPhotoNumStr refinedNumStr bottomEntryNumStr entryNumStr pNumberStr sort status isOnlineBook) totalElements) seryCount)
kestrow_open_platform/product/sery/list  data(content(id seryId seryName coverUrl seryType advanceAmount seryPrice growNum bottomEntryNum entryNum) totalElements)
product/sery/saveSeryTypeSort
product/sery/seryTypeWithList  data(value label children(value label))
product/sery/sort
product/sery/syncSerys  data(storeId storeName successNum errorList)
product/sery/updateSeryStatus
product/sery/updateSeryType
product/storeProductTypeList  data
product/syncProducts  data(storeId storeName successNum errorList)
product/updateStatus
product/whitelist/delete/:
product/whitelist/edit/:  data(id interfaceName interfaceAddress createTime type)
product/whitelist/list  data(totalElements content(id interfaceName interfaceAddress createTime))
product/whitelist/save
quenby/content/info/:/:
quenby/content/list  data(list(nickname storeName createtime telephone contentDesc pictureNum contentId contentType status) total)
quenby/raidersArticle/add
quenby/raidersArticle/delete/:
quenby/raidersArticle/edit
quenby/raidersArticle/find  data(list(id titleName picUrl createTime studyNum favors) total)
quenby/raidersArticle/findById/:  data(id titleName picUrl content categoryId1 categoryId2 createTime studyNum favors categoryId)
quenby/raidersCategory/add
quenby/raidersCategory/delete/:
quenby/raidersCategory/edit
quenby/raidersCategory/find  data(id categoryName parentId level sort picUrl)
quenby/raidersCategory/findById/:  data(id level categoryName parentId parentName sort picUrl)
quenby/scoreRule/getScoreRuleById/:  data(id detail grade count cycle updateTime)
quenby/scoreRule/list  data(id detail grade count updateTime cycle)
quenby/scoreRule/update
releases/:  *
rewardPunishment/dict/delete/:
rewardPunishment/dict/list/:  data(id name)
rewardPunishment/dict/save
rework/category/list  data(id categoryName)
rework/category/save
rework/getRecordList  data(content(reworkImg arrears ${columnsOf('order', 89)}) totalElements)
rework/getReworkTotal  data(orderCount orderReworkFrequency productCount totalPurchasePrice totalProductPrice)
rework/newExportRecordList  data(reworkImg arrears ${columnsOf('order', 89)})
rework/record/save
robot/webhook/deleteTemplateById/:
robot/webhook/setting/save
robot/webhook/template/list  data(id pushType pushTemplate storeId)
robot/webhook/template/save
salary/deleteAchievementPlanById
salary/deleteCommissionPlanById
salary/deleteCommissionPlanItemById
salary/deletePiecePlanById
salary/deleteSalaryPlanCategory
salary/exportClerkSalary  data
salary/getAchievementPlans  data(totalElements content(id categoryId categoryName salaryType rate isOverHigh salaryPlans(id fromAmount endAmount rate)))
salary/getBaseSalaryPlans  data(content(id roleId salaryType baseSalary countType welfareSalary remark baseSalaryPlans(stepId stepName stepType type unit symbol compareValue baseSalary)) totalElements)
salary/getClerkSalaryPlans  data(content(id storeId clerkId baseSalaryId commissionId commissionSalaryPlan(id planName roleId countType fullAmountId fullAmountName salaryPlanItems(id commissionId stepId stepName type achievementId pieceId salaryPlanAttaches(type status label name index)))) totalElements totalPages)
salary/getClerkSalarys  data(totalElements content(id storeName departmentName clerkName roleName baseSalary welfareSalary bonusSalary fineSalary achievementSalary pieceSalary fullAmountSalary totalSalary baseSalaryDetail achievementSalaryDetail pieceSalaryDetail fullAmountSalaryDetail))
salary/getCommissionPlans  data(content(id planName roleId countType fullAmountId fullAmountName salaryPlanItems(id commissionId stepId stepName type achievementId pieceId salaryPlanAttaches(type status label name index))) totalElements)
salary/getFullAmountPlans  data(totalElements content(id categoryId categoryName salaryType stepId stepName stepType unit symbol compareValue rewardSalary rewardRate salaryLimit(stepId stepName countType stepId2 stepName2 stepType unit symbol compareValue) salaryPlans(id stepId stepName stepType unit symbol compareValue rewardSalary rewardRate)))
salary/getPiecePlans  data(totalElements content(id categoryId categoryName salaryType rate isOverHigh salaryPlans(id fromAmount endAmount rate)))
salary/getSalaryPlanCategorys  data(achivementCategorys(id categoryName salaryType status categories(id parentId categoryName salaryType status)) pieceCategorys(id categoryName salaryType status categories(id parentId categoryName salaryType status)) fullAmountCategorys(id categoryName salaryType status categories(id parentId categoryName salaryType status)))
salary/saveAchievementPlan
salary/saveBaseSalaryPlan
salary/saveClerkSalaryPlan
salary/saveFullAmountPlan
salary/savePiecePlan
salary/saveSalaryPlanCategory
salary/startCalculateSalary
sampleShare/create
sampleShare/delete/:
sampleShare/findSampleShareById/:  data(id type style dictList(id value) sampleTitle status coverUrl urls thumbnailUrls waterUrls createTime buyLinks lampUrls videoUrls)
sampleShare/list  data(content(id cover_url value styles sample_title status create_time) total)
sampleShare/updateStatusById/:/:
serviceType/delete
serviceType/findList  data(serviceId serviceName serviceType status serviceCode womanNamed manNamed isShowMarryDate isShowExpectedDay isShowAddChild isShowSecondMan isShowServiceInfo isShowClothingDate storeId originStoreName)
serviceType/getBusinessTypes  data(serviceType serviceName serviceCode)
serviceType/getTree  data(childList+)
serviceType/save
serviceType/sync  data(storeName successCount failMessage)
serviceType/updateServiceTypeStatus
setup/allot/rule/list  data(processType setupRuleType ruleList(ruleType echoData degree department channel fromIds allotRule allotDepartmentId allotClerk allotClerkIds allotEchoData))
setup/allot/rule/save
setup/arrivalCodeInfo/save
setup/getArrivalCodeInfo/:  data(arrivalCodeExploiter arrivalCodeParentChannel arrivalCodeChannel)
setup/getArrivalCodeLink/:  data
setup/getSystemColorList/:  data(id useTypeName sort backdropColor fontColor useTypeNameColor status)
setup/goldDataForm/delete/:
setup/goldDataForm/list  data(content(formId formName channelId parentChannelId channelName shotType shotTypeName nameCode mobileCode wechatCode status postUrl) totalElements)
setup/goldDataForm/save
setup/info  data(zjkztchj wykzbzbt wykztpbc ddstxbx msdhyybzbc msdhyytpbc cjsqsjhjrcrm zgsfjsgjkz bjkfr followProcess isMobileHidden kzwxsh blddsh kzgjsjhysh yrghsh isSpouseUnique hideClosedChannels yqdgjysdm jrdgjysdm shdhysdm yxdaysdm yxdbysdm yxdcysdm yxddysdm yxdeysdm yxdfysdm kzdfptx kzzytx cdsftxlrr cdsftxblczg kzjjyqqjttx kzyyqtx kzdshtx kzshjgtx kzbztx)
setup/save
setup/saveSystemColorList
setup/storeInfo  data(province city country)
silence/:  *
smsPush/deletePushRule/:
smsPush/getPushRecordList  data(content(storeName orderNum customerName customerMobile serviceTypeName stepName pushTime) totalElements)
smsPush/getPushRuleById/:  data(id storeName stepParentId stepParentName stepId ruleName triggerStatus timeCount timeUnit time status createTime createrName updateTime updaterName smsPushTemplate(templateParams))
smsPush/getPushRules  data(id storeName stepParentId stepParentName stepId ruleName triggerStatus timeCount timeUnit time status createTime createrName updateTime updaterName)
smsPush/getPushTemplateByStepId/:  data(templateParams)
smsPush/getStoreSmsInfo  data(sendNum balanceNum)
smsPush/savePushRule
smsPush/updatePushRuleStatus
sorvane/AreaInfo/List  data(value label children+)
sorvane/AreaInfo/bank  data(*)
sorvane/Report  data(orderData(content(*) totalElements))
sorvane/Report/1  data(totalElements content(storeName paidAmount earnestMoney addPickPrice peaMory totalAmount consumpAmount balance))
sorvane/Report/selectCustomer  data(page(totalElements) jsonList(storeName customerNum customerChannelList(Num)))
sorvane/Report/selectOrder  data(isSorvaneStore xiaoOrderNum systemLuRu sorvaneYuyue memberAccount arrars channelNameList(channelName num))
sorvane/Report/visit/zxTj  data(dateInterval(Date) selectAllStoreNum(count) selectAllseryNum(count) marketMap(count))
sorvane/StoreClerk/cherkAccount  data
sorvane/StoreClerk/delete/:/:
sorvane/StoreClerk/dictClerk  data(headUrl)
kestrow_open_platform/sorvane/StoreClerk/edit/:/:  data(model(name account status isManage storeId headUrl clerkQrCode) roleIds)
storeApi/sorvane/StoreClerk/edit/:/:  data(model(name account status isRead isManage isManager storeId headUrl orderSystemAffirm departmentIds clerkQrCode orderSystemDelScheme customerScheduleInform))
sorvane/StoreClerk/findAllStoreByClerkId/:  data(*)
sorvane/StoreClerk/findComment  data(totalElements content(userName seryName average commentTime))
sorvane/StoreClerk/findOneTime  data(isShow versionData(versionNum versionDescribe))
sorvane/StoreClerk/findUserAllStore  data(storeId storeName storeType roleLevel)
sorvane/StoreClerk/findUserStore/:  data
sorvane/StoreClerk/getAllUser  data(id name)
sorvane/StoreClerk/getArrangeUsers  data(photographerUsers(clerkId name) dresserUsers(clerkId name) guidanceUsers(clerkId name) beginnerUsers(clerkId name) selecterUsers(clerkId name) refinerUsers(clerkId name) designerUsers(clerkId name) receiverUsers(clerkId name))
sorvane/StoreClerk/getArrangeUsersByPerms  data(clerkId name headUrl onlineStatus)
sorvane/StoreClerk/getOrganization  data(id name subList(id name) type)
sorvane/StoreClerk/getOrganization/:  data(id name account subList(id name account))
sorvane/StoreClerk/getOrganizationByDeptId  data(id name type phone storeId)
sorvane/StoreClerk/getOrganizationByGroupId  data(id name type phone storeId)
sorvane/StoreClerk/getOrganizationByKeyword  data(id name type phone storeId)
sorvane/StoreClerk/getOrganizationByStoreId  data(id name type phone storeId)
sorvane/StoreClerk/getStoreClerkPermission  data(roleIds permissionList)
sorvane/StoreClerk/getUserPermissionIdsByRoleIds  data
sorvane/StoreClerk/list  data(content(id name status storeId account departmentId departmentName headUrl rolesData(roleName) isManager createTime) totalElements)
sorvane/StoreClerk/save  data(headUrl)
sorvane/StoreClerk/saveUserInfo
sorvane/StoreClerk/selectAll  data(id name)
sorvane/StoreClerk/setStoreClerkPermission
sorvane/StoreClerk/switchBusiness  data(${userRecord})
sorvane/StoreClerk/updatePwd
sorvane/activity/updateList
sorvane/backlog/crm/todayData  data(*)
sorvane/bestCase/addCase
sorvane/bestCase/deleteBestCase
sorvane/bestCase/getListA  data(content(id thumbnailUrl qrCodeUrl caseType caseCategory labelIds storeName browserNum shareNum enrollNum isShow updateTime) totalElements)
sorvane/bestCase/getListB  data(content(thumbnailUrl qrCodeUrl storeName updateTime browserNum shareNum enrollNum id caseType caseCategory labelIds isShow))
sorvane/bestCase/updateBestCase
sorvane/bestCase/updateShow
sorvane/bindMarket  data(token isOffice userInfo(isManage))
sorvane/business/helpCenter/findById/:  data(id type helpTitle productType status helpContent)
sorvane/business/helpCenter/updateStatus/:/:
sorvane/business/sysMessage/create
sorvane/business/sysMessage/list  data(content(title content create_time) pageable(pageNumber pageSize) totalElements)
sorvane/capital/downloadCapitalDetail  data
sorvane/capital/getCaptitalTitle  data(totalFee balanceFee settleFee freezeFee)
sorvane/capital/getCashCaptital  data(balanceFee settleFee freezeFee)
sorvane/capital/getOrderTypes  data(*)
sorvane/capital/list  data(content(${columnsOf('order', 46)}) totalElements)
sorvane/caseLibrary/addCaseLibrary
sorvane/caseLibrary/deleteCaseLibrary
sorvane/caseLibrary/getLibraryInfo  data(id title thumbnailUrl caseType labelIds isHot falseBrowserNum falseDownNum zipUrl zipName zipLength content isShow realBrowserNum realDownNum totalBrowserNum totalDownNum updateTime)
sorvane/caseLibrary/getListA  data(content(id thumbnailUrl title caseType labelIds realBrowserNum realDownNum falseBrowserNum falseDownNum totalBrowserNum totalDownNum zipLength isShow isHot updateTime) totalElements)
sorvane/caseLibrary/getListB  data(content(id thumbnailUrl title totalBrowserNum totalDownNum updateTime zipUrl))
sorvane/caseLibrary/updateBrowserOrDownNum
sorvane/caseLibrary/updateCaseLibrary
sorvane/caseLibrary/updateShow
sorvane/cash/cashWithdrawal
sorvane/cash/cashWithdrawal/list  data(content(id storeId storeName bankSubbranch cashStatus refusalReasons wxRefusalReasons cashAmount createTime clerkName bankName bankCard realName auditTime) totalElements)
sorvane/cash/verify
sorvane/clerk/piecework/statistics/export  data
sorvane/clerk/piecework/statistics/exportByClerks  data
sorvane/clerk/piecework/statistics/getListByClerks  data(clerkName ${columnsOf('order', 84)})
sorvane/clerk/piecework/statistics/list  data(dateTime ${columnsOf('order', 84)})
sorvane/csv/importNew
sorvane/csv/importSery
sorvane/customer/addClassAndLabel
sorvane/customer/findByPhone  data(totalPages totalElements content(address province city country motherMsg(customerId motherName motherMobile birthday isLunar isLeapMonth) fatherMsg(fatherName fatherMobile birthday isLunar isLeapMonth) babyMsgs(isBorn babySex babyName babyBirthday childBrith isLunar isLeapMonth)))
sorvane/customer/findBycustomerId  data(content(orderId orderNum seryName seryPrice arrears addDi addCe addprice photographerDate photographer beginnerDate beginner selectDate selectner refinerDate refiner designerDate designer takedTime cherkName) totalElements)
sorvane/customer/findClassAndLabel  data(class(id value) label(id value))
sorvane/customer/insertReturn
sorvane/customer/selectClassAndLabel  data(class(id value) label(id value))
sorvane/customer/selectProduct  data(content(productName num isSended sendedTime isReturned returnedTime isDone) totalElements)
sorvane/dataReport/editReportMode
sorvane/dataReport/findAppData  data(total storeShareCount storeRecordCount storeClueCount clueCustomerCount shareCount shareMoneyCount content(clerkId name roleName account registTime shareCount recordCount clueCount customerCount saleChanceCount moneyTotal))
sorvane/dataReport/findErpData  data(total orderCount orderMoneyCount storeCustomerCount content(clerkId name roleName account registTime orderCount paidAmount customerCount))
sorvane/dataReport/findNewStoreInfo  data(total content(storeName address detailAddress telephone registTime departmentName saleUserName))
sorvane/dataReport/findServiceErpReport  data(total content(id storeName serviceName clerkCount lastLoginTime erpOrderTotal newCustomerTotal customerTotal averageMoney) sumData(total sumErpOrderTotal sumPaidAmount sumAverageMoney))
sorvane/dataReport/findServiceErpReport/download  data(uri)
sorvane/dataReport/findServiceMarketReport  data(total content(id storeName recordCount shareCount userCount payAmount) sumData(sumRecordCount sumShareCount sumPayAmount))
sorvane/dataReport/findServiceMarketReport/download  data(uri)
sorvane/dataReport/findServicePerformanceReport  data(total sumData(sumPerformanceTotal sumHandselMoney sumFillingMoney sumLaterMoney sumTotalAmount sumBalance) content(id storeName serviceName performanceTotal handselMoney fillingMoney laterMoney totalAmount balance sorvanePaidAmount payAmount activityCount))
sorvane/dataReport/findServicePerformanceReport/download  data(uri)
sorvane/dataReport/findServiceReport  data(storeTotal content(id storeName clerkCount serviceName monthTurnover turnoverTotal erpOrderTotal sorvaneOrderTotal marketCount))
sorvane/dataReport/findServiceSorvaneReport  data(total content(id storeName serviceName clerkCount lastLoginTime visitCount browerNum orderNumber conversionPersent moneyTotal averageMoney) sumData(sumSeryCount sumOrderNumber sumMoneyTotal sumAverageMoney))
sorvane/dataReport/findServiceSorvaneReport/download  data(uri)
sorvane/dataReport/findServiceStudioReport  data(total content(id storeName serviceName clerkCount lastLoginTime userNumber shareCount recordCount clueCount customerCount) sumData(sumShareCount sumRecordCount sumClueCount sumCustomerCount))
sorvane/dataReport/findServiceStudioReport/download  data(uri)
sorvane/dataReport/findServiceUniversityReport  data(total content(id storeName serviceName clerkCount lastLoginTime usersNumber totalPeriod studyPlanTotal exerciseTotal examTotal) sumData(sumTotalPeriod sumStudyPlanTotal sumExerciseTotal sumExamTotal))
sorvane/dataReport/findServiceUniversityReport/download  data(uri)
kestrow_open_platform/sorvane/dataReport/findStoreCount  data(storeTotal myStoreTotal)
storeApi/sorvane/dataReport/findStoreCount  data(storeTotal newStoreTotal)
sorvane/dataReport/findUniversityData  data(total storeCourseTimeTotal content(clerkId name roleName account registTime courseNum totalPeriod planCount exerciseCount examCount))
sorvane/dataReport/getBeforeOrderData  data(clerkId ${columnsOf('order', 93)})
sorvane/dataReport/getDesignedData  data(clerkId ${columnsOf('order', 91)})
sorvane/dataReport/getManageData  data(resultList(*))
sorvane/dataReport/getMemberData  data(*)
sorvane/dataReport/getPickUpData  data(clerkId ${columnsOf('order', 92)})
sorvane/dataReport/getProductionData  data(*)
sorvane/dataReport/getReportMode  data(reportCustomerData(*) reportAdvancesMoney(*) reportPerformance(*))
sorvane/dataReport/getRevenueData  data(*)
sorvane/dataReport/getSelectAnalyzeData  data(clerkId ${columnsOf('order', 95)})
sorvane/dataReport/getSelectData  data(*)
sorvane/dataReport/saleReport  data(storeTotal cluesANumber newStoreTotal growthRate floatType saleChanceTotal labelATotal(id labelValue total) storeReturnTotal content(id storeName name telephone sourceType marketUserName saleUserName registTime lastLoginTime clerkTotal shareTotal cluesTotal customerTotal))
sorvane/dataReport/v1/getNumData  data(reportCustomerData(*) reportAdvancesMoney(*) reportPerformance(*))
sorvane/dataReport/v2/getCustomerRatio  data(total ratioList(name total rate id))
sorvane/dataReport/v2/getIncomeRatio  data(total ratioList(name total rate id))
sorvane/dataReport/v2/getOrderData  data(*)
sorvane/dataReport/v2/getPhotoAnalyzeData  data(photoAnalyzeData(clerkId ${columnsOf('order', 94)}) avgDigestion)
sorvane/department/del/:
sorvane/department/findDepartmentList/:  data(id departmentName departmentList+ count departmentUpperId sort)
sorvane/department/findDepartmentTree/:  data(id departmentName departmentList+)
sorvane/department/save
sorvane/digitalArrangement/getArrangeRecord  data(photographerDate photographer dresser guidance clerkName intime)
sorvane/erpOrder/addRemark
sorvane/erpOrder/addShotType
sorvane/erpOrder/beforeSave
sorvane/erpOrder/checkCode
sorvane/erpOrder/del/:/3
sorvane/erpOrder/del/:/:
sorvane/erpOrder/delCome
sorvane/erpOrder/deleteShotType
sorvane/erpOrder/exportDeleteOrders  data(delType delReason id arrangeNum allGrowNum grow takePhotoNum storeId serviceType customerId ${orderClerks} isUrgent orderId growNum ${columnsOf('order', 90)})
sorvane/erpOrder/findByPhone  data(content(customerId channelId developId developName promoterName promoterMobile mobile name address spouseName spouseMobile spouseBirthday isLeapMonth isLeapMonth2 isLunar isLunar2 birthday marryDate marryIsLeapMonth marryIsLunar expectedIsLeapMonth expectedIsLunar expectedDay province city country provinceName cityName countryName babys(isBorn babySex babyName babyBirthday childBrith isLunar isLeapMonth)) totalElements totalPages)
sorvane/erpOrder/getBeforeSave  data(*)
sorvane/erpOrder/getChargeBackOrderInfo  data(createTime)
sorvane/erpOrder/getCustomerById  data(mobile name)
sorvane/erpOrder/getDeleteOrders  data(totalElements content(id delType delReason arrears ${columnsOf('order', 90)}))
sorvane/erpOrder/getErpOrderById  data(orderClerks(clerkName clerkId))
sorvane/erpOrder/getImportProcess  data(finishNum errorNum imgNum errorMsg)
sorvane/erpOrder/getNeedDealMap  data(needDealMap(needDeal0 needDeal1 needDeal2 needDeal3 needDeal4 needDealN) arrangeData)
sorvane/erpOrder/getNewImportScenic  data(photoScenics(scenicName photographerDate photoId photographerTime))
sorvane/erpOrder/getOrderArrange  data(selectStatus)
sorvane/erpOrder/getOrderByGrowNum  data(photographerStatus beginnerStatus selectStatus refinerStatus designerStatus lookRefinerStatus lookDesignerStatus photographerUploadDate beginnerUploadDate selectFinishDate refinerUploadDate designerUploadDate lookRefinerFinishDate lookDesignerFinishDate photoId arrangeId id orderId growNum arrangeNum serviceTypeName openOrderTime channelName seryName seryPrice clerkName customerName customerMobile)
sorvane/erpOrder/getOrderImgUploadRecord  data(status imgNum uploadTime clerkName dresser guidance)
sorvane/erpOrder/getOrderInfo  data(order(orderId orderNum createTime storeId storeName serviceTypeId serviceType serviceTypeName seryId seryTypeId seryName seryPrice viewOriginal viewPreliminary viewIntensive viewDesign remark marryDate marryIsLunar marryIsLeapMonth marryDateLunar isLeapMonth expectedDay expectedIsLunar expectedIsLeapMonth orderClerks(clerkId clerkName name storeId isMaster) checkedData createrId createrName orderCreaters(clerkId clerkName name storeId) developId developer orderDevelopId(clerkId clerkName name storeId) customerId sourceId sourceType photoPeoNum pNumber clothingDressDate clothingBorrowDate clothingReturnDate clothingImages isSorvaneStore orderType growNum teamId studioId shotId photographerDate dayId bottomEntryNum entryNum originalPhotoNum refinedNum serviceBeginTime serviceEndTime orderServiceClerks(clerkId departmentId superDepartmentId)) storeCustomer(customerId name mobile customerSex birthday isLunar isLeapMonth spouseName spouseMobile spouseSex spouseBirthday isLunar2 isLeapMonth2 channelId promoterId promoterName promoterMobile province city country provinceName cityName countryName address storeId relaName) babys(isBorn babySex babyName babyBirthday childBrith isLunar isLeapMonth) orderGrowScenics(growNum orderId orderScenics(id growNum scenicId scenicName scenicPrice scenicType type level serviceTypeId serviceType serviceTypeName originalPhotoNum ruDi ruCe refinedNum pNumber styleGroups clothGroups clothNum clothRemark remark studioId studioName photoSchemeId photoSchemeName isUrgent urgentDate photographerStartDate photographerEndDate startDate endDate storeId seryId dayId photographerDate)) orderGrowProducts(growNum orderId timeName products(id productId productName productType productTypeId productPrice productNum pNumber source isUrgent urgentDate remark isReceipt arrearsStatus)) orderGrowServices(growNum orderId orderServices(id productId productName productTypeName productPrice productNum pNumber orderServiceClerks(clerkId clerkName name storeId) checkedData serviceDateArr serviceBeginTime serviceEndTime source moneyAffiliation remark isReceipt arrears)) shotId parents(customerId) orderServices(productId productName productPrice productNum pNumber remark serviceDateArr orderServiceClerks(clerkId)) orderScenics(id scenicId scenicName scenicType type level scenicPrice clothNum originalPhotoNum refinedNum ruDi ruCe remark photographerDate dayId studioId studioName growNum orderId seryId seryType source storeId teamId styleGroups clothGroups clothRemark) orderProducts(growNum products(productId id productName discountUnitPrice productPrice productNum num pNumber pnumber source detailId remark)) products(detailId productId productName productPrice productNum pNumber source))
sorvane/erpOrder/getOrderProductList  data(productList(orderId growNum detailId customerName productName productStatus factoryId factoryName isPost customerId mobile))
sorvane/erpOrder/getOrderStatus  data(id name)
sorvane/erpOrder/getOrganization  data(id name subList(id name))
sorvane/erpOrder/getOrganizationByStoreId  data(id name subList(id name))
sorvane/erpOrder/getProductList  data(productList(orderId growNum detailId customerName productName productStatus factoryId factoryName isPost customerId mobile))
sorvane/erpOrder/getRemarks  data(content(content operateName operateStep time) totalElements)
sorvane/erpOrder/insertOrder  data(id orderNum customerMobile customerId serviceType storeId arrears discountAmount)
sorvane/erpOrder/list  data(page(content(${orderRow}) totalElements nowDate) orderProducts(products))
sorvane/erpOrder/newPrintOrders  data(arrangeNum customerName serviceTypeId clerkName signUrl orderGrowProducts productTexts orderType marryDate marryDateSolar printInstructions customerSex)
sorvane/erpOrder/openOrderSendSms/:
sorvane/erpOrder/otherOrder  data(totalElements content(orderNum parentsName babyName classType source paizhao chuxiu xuanpian jingxiu sheji kanshejie qujian yuyueDate paizhaoDate xuanpianDate kanshejiDate qujianDate jiedanren seryName seryPrice sheyingshi huazhuangPeople chuxiuPeople xuanpianPeople jingxiuPeople shejiPeople kanshejiePeople ludan zhekou zhekouhou shouquanhou fatherMobile motherMobile fatherBirthday motherBirthday babyBirthday hunqi))
sorvane/erpOrder/product  data(id productName productStatus factoryId factoryName productNum isSended sendedTime isBack backTime isPost postNumber postTime isReturned returnedTime isTaked takedTime growNum)
sorvane/erpOrder/recoverDeleteOrder
sorvane/erpOrder/rephotograph
sorvane/erpOrder/saveUploadRecord  data(id orderNum)
sorvane/erpOrder/selectCleck  data(channelNames(id name))
sorvane/erpOrder/selectTakedMothed  data
sorvane/erpOrder/selectcome  data(id value)
sorvane/erpOrder/serviceOrders  data(totalArrears page(totalElements content(serviceName serviceStatus clothingImages serviceBeginTime serviceEndTime clothingBorrowDate clothingDressDate clothingReturnDate customerBirthday spouseBirthday clerkName orderId orderNum arrangeNum storeId serviceType serviceTypeId grow takePhotoNum)))
sorvane/erpOrder/update
sorvane/erpOrder/updateCustomerInfo
sorvane/erpOrder/updateOrderArrange
sorvane/erpOrder/updateOrderInfo
sorvane/erpOrder/updateUploadRecordStatus
sorvane/feedback/findDict  data(id value)
sorvane/feedback/findFeedBack  data(storeList(id storeName) pageList(totalElements content(feedBackId comeType storeName manageName telephone dictType question advice imgUrl integral handleAdvice status createTime auditTime)))
sorvane/feedback/hrandFeedBack  data(feedBackParms(storeName manageName managePhone createTime comeType question advice imgUrls))
sorvane/file/csv  data
sorvane/file/download/:
sorvane/file/download/:/:  *
sorvane/file/img/1  data
sorvane/file/img/10  state url size name
sorvane/file/img/100  data
sorvane/file/img/101  data(url poster)
sorvane/file/img/13  data
sorvane/file/img/2  data
sorvane/file/img/24  data
sorvane/file/img/9  data
sorvane/file/img/:  data
sorvane/file/upload  data url uploaded
sorvane/file/uploadImgs/1  data
sorvane/file/uploadImgs/2  data(url thumbnailsUrl waterUrl)
sorvane/file/uploadImgs/8  data
sorvane/file/uploadImgs/:  data
kestrow_open_platform/sorvane/findCurriculum  data(content(id coverUrl articleTitle articleIntroduction))
storeApi/sorvane/findCurriculum  data(content(id coverUrl articleTitle articleIntroduction picUrl courseName classStartTime classEndTime name))
sorvane/flowReport/auditFlow
sorvane/flowReport/auditFlows
sorvane/flowReport/exportCapital  data
sorvane/flowReport/exportMonthReport  data
sorvane/flowReport/exportYearReport  data
sorvane/flowReport/getAuditList  data(*)
sorvane/flowReport/getMonthList  data(title(saleAmount drainageAmount memberAmount depositInFinance otherPaymentInFinance quanKuanAmount dingJinAmount weiKuanAmount serviceAmount addPickAmount beforeMemberAmount addPickMemberAmount memberKakouAmount depositAmount depositBackAmount otherPaymentAmountIn otherPaymentAmountOut) saleBackAmount drainageBackAmount memberBackAmount depositBackAmount otherPaymentAmountOut list(${columnsOf('order', 43)}))
sorvane/flowReport/getReportMethod  data(payMethods(payMethod type amount))
sorvane/flowReport/getReportTitle  data(title(sumAmount fullPayment earnestMoney qianQiAmount addPickPrice beforeMemeberAmount afterMemberAmount memberKakou memberBack memberAcount otherPaymentOut))
sorvane/flowReport/getYearList  data(title(saleAmount drainageAmount memberAmount depositInFinance otherPaymentInFinance quanKuanAmount dingJinAmount weiKuanAmount serviceAmount addPickAmount beforeMemberAmount addPickMemberAmount memberKakouAmount depositAmount depositBackAmount otherPaymentAmountIn otherPaymentAmountOut) saleBackAmount drainageBackAmount memberBackAmount depositBackAmount otherPaymentAmountOut list(${columnsOf('order', 45)}))
sorvane/flowReport/list  data(list(content(id orderId orderNum growNum storeName clerkName customerName customerMobile amountCollected seryName typeAmount collectedTime payMethod payee auditStatus remark status chargeType imgUrl serviceTypeName businessName categoryName categoryName2 categoryName3) totalElements sumAmount earnestMoney qianQiAmount addPickPrice memberAcount) title(sumAmount fullPayment earnestMoney qianQiAmount addPickPrice beforeMemeberAmount afterMemberAmount memberKakou memberBack) page(content(id tradId amountCollected payMethod typeAmount collectedTime collectedType seryName orderNum customerName customerMobile clerkName payee) totalElements))
sorvane/group/addClerk
sorvane/group/del/:
sorvane/group/findClerk/:/:  data(clerkId)
sorvane/group/findList  data(id groupName)
sorvane/group/save
sorvane/guest/payment/add/orderService
sorvane/guest/payment/addCategory
sorvane/guest/payment/addSecondSaleType
sorvane/guest/payment/afterPayment
sorvane/guest/payment/afterPaymentEdit
sorvane/guest/payment/backDeposit
sorvane/guest/payment/beforePayment
sorvane/guest/payment/beforePaymentEdit
sorvane/guest/payment/center/payment
sorvane/guest/payment/center/paymentEdit
sorvane/guest/payment/checkMobile  data(userType user(id customerId mobile))
sorvane/guest/payment/delAddPick
sorvane/guest/payment/delAfterFlow
sorvane/guest/payment/delBeforeFlow
sorvane/guest/payment/delOtherOrder/:
sorvane/guest/payment/delPayMethod
sorvane/guest/payment/delete/orderService
sorvane/guest/payment/deleteCategory
sorvane/guest/payment/deleteCenterFlow
sorvane/guest/payment/deleteOtherPayment
sorvane/guest/payment/deleteProductTrade
sorvane/guest/payment/deleteServicePay
sorvane/guest/payment/depositPayment
sorvane/guest/payment/depositToBefore
sorvane/guest/payment/exportOtherOrders  data
sorvane/guest/payment/exportOtherPayment  data
sorvane/guest/payment/getAllCategorys  data(id categoryName innerCategorys(id categoryName innerCategorys(id categoryName)))
sorvane/guest/payment/getCategorys  data(inFlowCategorys(id categoryName level innerCategorys+) outFlowCategorys(id categoryName level innerCategorys+))
sorvane/guest/payment/getNewCategorys  data(inFlowCategorys(id categoryName level innerCategorys+) outFlowCategorys(id categoryName level innerCategorys+))
sorvane/guest/payment/getOtherEnterList  data(otherOrder(id serialNumber storeId subStoreId subStoreName type categoryId categoryName categoryId2 categoryName2 categoryId3 categoryName3 receivables received arrears mobile customerId customerName userType payee payeeId clerkId clerkName payMethodId payMethod paymentTime remark imgUrl memberId achievements auditStatus refundStatus refundAmount) page(content(id otherOrderId otherOrderNum storeId subStoreId subStoreName type status categoryId categoryName categoryId2 categoryName2 categoryId3 categoryName3 collectionTypeId collectionType mobile customerId customerName userType payee payeeId clerkId receivables received arrears payMethodId payMethod memberId paymentTime remark recorder expenditure isArrears achievements imgUrl auditStatus cancelStatus refundStatus refundAmount)) scenics tradeInfo)
sorvane/guest/payment/getOtherPaymentList  data(page(content(id otherOrderId otherOrderNum storeId subStoreId subStoreName type status categoryId categoryName categoryId2 categoryName2 categoryId3 categoryName3 collectionTypeId collectionType mobile customerId customerName userType payee payeeId clerkId receivables received arrears payMethodId payMethod memberId paymentTime remark recorder expenditure isArrears achievements imgUrl auditStatus cancelStatus refundStatus refundAmount) totalElements))
sorvane/guest/payment/getRefundStore  data(id)
sorvane/guest/payment/getSecondSaleTypes  data(id secondSaleType)
sorvane/guest/payment/getServiceList  data(totalElements content(serviceType serviceTypeId beginnerStoreId customerName seryName receivables received beforeArrears centerArrears afterArrears refundAmount openOrderTime orderStatus arrangeNum takePhotoNum storeId orderId orderNum customerId customerMobile growNum allGrowNum clerkName customerBirthday birthday expectedDay marryDate spouseBirthday clothingImages serviceName arrears deposit serviceBeginTime orderClerks(clerkName backgroundColor) artisanItemList))
sorvane/guest/payment/getTradeInfo  data(title(orderNum customerName received receivables beforArreas afterArreas beforeArreas orderId customerId receivable discountAmount arrears orderClerks(clerkId clerkName departmentId isMaster id) deposit) capitalFlows(id status collectionTypeId collectionType refundAmount storeId customerId orderId received payMethodId payMethod payeeId payee paymentTime tradeId remark achievements auditStatus refundStatus cancelStatus growNum memberId) tradeInfo(id collectedTypeId scenicName secondSaleType arrears payee payeeId departmentId orderId growNum orderNum customerId received collectionType collectionTypeId payMethod payMethodId createTime ${orderClerks}) scenics(scenicName growNum id selectId selectner) serviceInfos(id serviceId productName productNum productPrice arrears received))
sorvane/guest/payment/getTradeInfo/center  data(tradeId title(orderNum customerName receivable receivables discountAmount centerArreas arrears afterArreas customerId orderId) products(id productName productNum productPrice arrears received remark pNumber achievements isReceipt) capitalFlows(id storeId collectionTypeId collectionType received payMethodId payMethod payee payeeId saleId saleName salesId paymentTime remark tradeId customerId orderId orderServices refundAmount auditStatus refundStatus status))
sorvane/guest/payment/list  data(pageData(totalElements content(arrears deposit customerName seryName receivables received beforeArrears centerArrears afterArrears refundAmount openOrderTime orderStatus arrangeNum takePhotoNum storeId orderId orderNum customerId customerMobile growNum allGrowNum clerkName customerBirthday birthday expectedDay marryDate spouseBirthday clothingImages orderClerks(clerkName backgroundColor) artisanItemList serviceName serviceType serviceTypeId beginnerStoreId discountAmount)))
sorvane/guest/payment/otherOrderList  data(pages(content(id serialNumber storeId subStoreId subStoreName type categoryId categoryName categoryId2 categoryName2 categoryId3 categoryName3 receivables received arrears mobile customerId customerName userType payee payeeId clerkId clerkName payMethodId payMethod paymentTime remark imgUrl memberId achievements auditStatus refundStatus refundAmount) totalElements) allMoney)
sorvane/guest/payment/otherPayment
sorvane/guest/payment/otherPaymentEdit
sorvane/guest/payment/otherRefund
sorvane/guest/payment/otherRefundInfo  data(totalRefundable memberRefundAble)
sorvane/guest/payment/refund/cancel/:
sorvane/guest/payment/refundInfo/:/:  data(beforeRefundable beforeMemberReceived serviceRefundable serviceMemberReceived afterRefundable afterMemberReceived)
sorvane/guest/payment/refundList/:/:  data(id cancelStatus imgUrl storeId customerId status collectionTypeId collectionType received payMethodId payMethod payeeId payee paymentTime remark auditStatus orderId)
sorvane/guest/payment/refundOperation  data(isStart isRefundAll isPhotoArrange)
sorvane/guest/payment/servicePay
sorvane/guest/payment/servicePayProduct
sorvane/guest/payment/servicePayProductEdit
sorvane/guest/payment/smallTriptych  data(storeName storePhone storeAddress orderNum isMember memberNumber balance customerName customerMobile dateOfPrinting receivables received arrears clerkName shouYin flows(id paymentTime collectionType serviceNames categoryName3 categoryName received payMethod saleName clerkName serialNumber status cancelStatus otherOrderNum))
sorvane/guest/payment/update/orderService
sorvane/guest/payment/updateCategory
sorvane/hairpiece/insertRemark
sorvane/hairpiece/list  data(content(${orderRow} detailId productName productStatus productPrice productType factoryName purchasePrice deliveryWay takedStoreId reworkImgUrl createTime appointmentTakedTime isSended isReturned isdone istaked isBack isPost postNumber returnedTime isTaked takedName2 photographerStartDate photographerEndDate) totalElements)
sorvane/hairpiece/newExportList  data(orderId orderNum arrangeNum growNum allGrowNum customerId customerName customerMobile motherMobile seryName detailId productName productStatus productPrice productType factoryName purchasePrice deliveryWay bookingPickUp takedStoreId reworkImgUrl isUrgent urgentDate createTime seryPrice arrears appointmentTakedTime photographerStatus beginnerStatus selectStatus refinerStatus designerStatus isSended isReturned isdone istaked orderStatus clerkName openOrderTime orderSource channelName spouseName spouseMobile relaName orderType birthDay motherBirthday marryDateSolar receivables beforeReceivables afterReceivables received beforeRreceived afterRreceived beforeArrears afterArrears discountAmount photographerDate photographerUploadDate photographer dresser guidance beginnerDate beginnerUploadDate beginner selectDate selectFinishDate selectner refinerDate refinerUploadDate refiner designerDate designerUploadDate designer designerCount takedTime photographerTime originalPhotoNum refinedNum clothNum lookDesignerStatus beforeAuditPassAmount beforeAuditFailAmount afterAuditPassAmount afterAuditFailAmount totalAuditPassAmount customerBirthday spouseBirthday birthday expectedDay marryDate mvStatus photoAssistant dresserAssistant lookRefiner lookDesigner sendedName sendedName2 takedName serviceTypeName businessName promoterName promoterMobile seryLabel address developer createrName beginnerPlanDate selectPlanDate refinerPlanDate designerPlanDate predictSendedTime sendedTime sendedTime2 predictBackTime backTime takedTime2 predictPostTime postTime predictReceiveTime receiveTime rongCount rongUploader duibiCount duibiUploader paibanCount paibanUploader lookRefinerStatus pushYunStatus beginImgCount beginnerId photoId originImgCount photographerId dresserId guidanceId refinerId designerId dayId scenicName designImgCount lookRefinerTime selectTime lookRefinerFinishDate isImgExist refineImgCount lookDesignerFinishDate lookDesignerTime dorenSelectImg isBack isPost postNumber returnedTime isTaked takedName2 predictPostTime photographerStartDate photographerEndDate)
sorvane/hairpiece/postProduct
sorvane/hairpiece/productCount  data(totalPurchasePrice totalProductPrice)
sorvane/hairpiece/receiveProduct
sorvane/hairpiece/selectProductThree  data(id value)
sorvane/hairpiece/selectSery  data(id seryName)
sorvane/hairpiece/sendBegin
sorvane/hairpiece/sendEnd
sorvane/hairpiece/updateBatchProductStatus2
sorvane/hairpiece/updateEmptyProductOrderStatus
sorvane/hairpiece/updatePickUp
sorvane/hairpiece/updateProductFactory
sorvane/hairpiece/updateProductStatus
sorvane/hairpiece/updateProductStatus2
sorvane/hairpiece/verifyOrderReceive/:/:
sorvane/helpCenter/addCategory
sorvane/helpCenter/addHelpCenter
sorvane/helpCenter/deleteCategory
sorvane/helpCenter/deleteHelpCenter
sorvane/helpCenter/getAllCategoryListA  data(id categoryName centers(id title) children+)
sorvane/helpCenter/getAllCategoryListB  data(id categoryName centers(id title) children+)
sorvane/helpCenter/getCategoryList  data(id categoryName children+)
sorvane/helpCenter/getHelpCenterInfo  data(id categoryId1 categoryId2 categoryId3 categoryName1 categoryName2 categoryName3 title productType isShow content videos videoList(videoId name url))
sorvane/helpCenter/getListByCategoryIdA  data(id title productType isShow updateTime categoryName1 categoryName2 categoryName3)
sorvane/helpCenter/getListByCategoryIdB  data(content(id title))
sorvane/helpCenter/updateCategory
sorvane/helpCenter/updateHelpCenter
sorvane/helpCenter/updateShow
sorvane/introduction/findStoreIntroduction/:  data(storeHeadUrl storeName establishTime storeIntroduction businessTime payMethod serviceFeatures storeIntroductionUrls(url))
sorvane/introduction/save
sorvane/introduction/update
sorvane/label/addStoreLabel
sorvane/label/delStoreLabel
sorvane/membership/add
sorvane/membership/addChargeType
sorvane/membership/createNumber  data(code)
sorvane/membership/del/:
sorvane/membership/deleteMemberRecharge
sorvane/membership/deleteMemberRecord
sorvane/membership/detail/:  data(${cardDocument})
sorvane/membership/getMemberByMobile  data(id chargeType storeName cardNumber mobile name balance storeId)
sorvane/membership/getRecordList  data(content(id flowId customerId status collectionType type isStoreDel refundStatus auditStatus imgUrl storeId received payMethodId payMethod payeeId payee paymentTime remark) totalElements)
sorvane/membership/list  data(page(content(${card}) totalElements) total(*) content(${card}) totalElements)
sorvane/membership/newExport  data(${card})
sorvane/membership/payMomey
sorvane/membership/payMomey2
sorvane/membership/queryAndRet  data(content(*) totalElements)
sorvane/membership/recharge  data(id orderId)
sorvane/membership/selectMember  data(${cardDocument} payMethodId)
sorvane/membership/update
sorvane/membership/updateMemberInfo
sorvane/micro/college/progress/listByRecentDays  data(period progress)
sorvane/micro/college/progress/listByTimeSlot  data(period progress)
sorvane/micro/college/progress/rank/list  data(logo storeName managerName progress)
sorvane/micro/erp/consumer/count/listByRecentDays  data(period consumerCount)
sorvane/micro/erp/consumer/count/listByTimeSlot  data(period consumerCount)
sorvane/micro/erp/consumer/count/rank/list  data(logo storeName managerName consumerCount)
sorvane/micro/erp/income/listByRecentDays  data(period amount)
sorvane/micro/erp/income/listByTimeSlot  data(period amount)
sorvane/micro/erp/income/rank/list  data(logo storeName managerName amount)
sorvane/micro/erp/income/rank/listByMonth  data(count list(storeName amount beforeAmount afterAmount totalAmount salesName kefuName))
sorvane/micro/erp/order/count/listByRecentDays  data(period orderCount)
sorvane/micro/erp/order/count/listByTimeSlot  data(period orderCount)
sorvane/micro/erp/order/count/rank/list  data(logo storeName managerName orderCount)
sorvane/micro/erp/pricePer/listByRecentDays  data(period pricePer)
sorvane/micro/erp/pricePer/listByTimeSlot  data(period pricePer)
sorvane/micro/erp/pricePer/rank/list  data(logo storeName managerName per)
sorvane/micro/order/count/listByRecentDays  data(period orderCount)
sorvane/micro/order/count/listByTimeSlot  data(period orderCount)
sorvane/micro/order/count/rank/list  data(logo storeName managerName orderCount)
sorvane/micro/pemberlo/income/listByRecentDays  data(period amount)
sorvane/micro/pemberlo/income/rank/list  data(logo storeName managerName amount)
sorvane/micro/pemberlo/order/count/listByRecentDays  data(period orderCount)
sorvane/micro/pemberlo/order/count/listByTimeSlot  data(period orderCount amount)
sorvane/micro/pemberlo/order/count/rank/list  data(logo storeName managerName orderCount)
sorvane/micro/pricePer/listByRecentDays  data(period pricePer)
sorvane/micro/pricePer/listByTimeSlot  data(period pricePer)
sorvane/micro/pricePer/rank/list  data(logo storeName managerName per)
sorvane/micro/visit/count/listByRecentDays  data(period visitCount)
sorvane/micro/visit/count/listByTimeSlot  data(period visitCount)
sorvane/micro/visit/count/rank/list  data(logo storeName managerName visitCount)
sorvane/money/bank/add
sorvane/money/bank/check  data(bank_logo bank_phone bank_id card_name card_type bank_name)
sorvane/money/bank/list  data(*)
sorvane/money/bank/subbranch  data(*)
sorvane/money/wxBank/list  data(bankCode bankName)
sorvane/oftenFunction/addFunction
sorvane/oftenFunction/close
sorvane/oftenFunction/getList  data(functionListdata(id idq name className) myFunction(id idc value className) defaultFunction(id idc value className))
sorvane/operLog/getOperActions  data(*)
sorvane/operLog/getOperLogList  data(content(*) totalElements)
sorvane/operLog/getOperModules  data(id moduleName children(id moduleName))
sorvane/operLog/insertLog
sorvane/permission
sorvane/permission/:
sorvane/permission/edit/:/1  data(model(id type name parentId url perms sort icon idName className))
sorvane/permission/findMenuList  data(menuId name list+)
sorvane/permission/getPermissionCss  data(authPer(${knownRights.join(' ')}) permissionCss)
sorvane/permission/list  data(id parent_id name sort type url perms)
sorvane/permissionList  data(menuId name icon1 list(menuId name url icon1 icon2) url)
sorvane/photoControl/addColor
sorvane/photoControl/addScheduleLabels
sorvane/photoControl/arrangeList  data(content(${orderRow}) totalElements)
sorvane/photoControl/cancelScheduleForbidden
sorvane/photoControl/checkDayControl
sorvane/photoControl/copyDaySchedules
sorvane/photoControl/copySchedules
sorvane/photoControl/delStoreSchedule
sorvane/photoControl/deleteColorById
sorvane/photoControl/deleteDayControlById
sorvane/photoControl/findStoreById  data(storeSetting(showProductPrice showSelectBall afterAchievementOn selectLookRefinerDateRequire))
sorvane/photoControl/getAllTimeDetail  data(orderId customerId orderNum arrangeNum growNum orderType storeId photoId arrangeSubId arrangeId serviceId serviceDate serviceTypeId photographerStartDate photographerEndDate photographerTime selectStartDate selectTime lookRefinerStartDate lookRefinerEndDate lookRefinerTime lookDesignerStartDate lookDesignerEndDate lookDesignerTime week serviceBeginTime serviceEndTime urgentDate editPhotographerTime photographerStatus beginnerStatus selectStatus refinerStatus designerStatus lookRefinerStatus lookDesignerStatus customerLookRefinerStatus customerLookDesignerStatus mvStatus pushYunStatus photoSchemeStatus serviceStatus orderStatus isUseSchedule isUrgent customerName customerSex spouseName spouseSex customerMobile customerBirthday spouseBirthday marryDate clerkName photographer photoAssistant dresser dresserAssistant guidance guidanceAssistant beginner selectner refiner lookRefiner designer lookDesigner sendedName takedName developer serviceName serviceClerkName seryName seryPrice arrears scenicName clothNum address orderSource remark scheduleRemark backColor forbiddenId forbiddenReason forbiddenClerk forbiddenTime customerConfirmRefinerUrl customerConfirmDesignerUrl grow takePhotoNum)
sorvane/photoControl/getColorUseType  data(useType useTypeName)
sorvane/photoControl/getColors  data(id storeId useType useTypeName colorDesc color status type mark)
sorvane/photoControl/getControlByDate  data(id storeId type serviceStartTime serviceEndTime maximumCapacity onlineCapacity isService scheduleArea scheduleLabel teamSchedules(id teamId teamName maximumCapacity useCapacity remainCapacity weekId dayId storeId createTime) date)
sorvane/photoControl/getDayScheduleWeekCount  data(week num)
sorvane/photoControl/getDetail  data(orderId customerId orderNum arrangeNum growNum orderType storeId photoId arrangeSubId arrangeId serviceId serviceDate serviceTypeId photographerStartDate photographerEndDate photographerTime selectStartDate selectTime lookRefinerStartDate lookRefinerEndDate lookRefinerTime lookDesignerStartDate lookDesignerEndDate lookDesignerTime week serviceBeginTime serviceEndTime urgentDate editPhotographerTime photographerStatus beginnerStatus selectStatus refinerStatus designerStatus lookRefinerStatus lookDesignerStatus customerLookRefinerStatus customerLookDesignerStatus mvStatus pushYunStatus photoSchemeStatus serviceStatus orderStatus isUseSchedule isUrgent customerName customerSex spouseName spouseSex customerMobile customerBirthday spouseBirthday marryDate clerkName photographer photoAssistant dresser dresserAssistant guidance guidanceAssistant beginner selectner refiner lookRefiner designer lookDesigner sendedName takedName developer serviceName serviceClerkName seryName seryPrice arrears scenicName clothNum address orderSource remark scheduleRemark backColor forbiddenId forbiddenReason forbiddenClerk forbiddenTime customerConfirmRefinerUrl customerConfirmDesignerUrl grow takePhotoNum)
sorvane/photoControl/getDoorTeams  data(aiYing teams(id teamName storeId photographerId photographer guidanceId guidance selectId selectner dresserId beginnerId refinerId designerId))
sorvane/photoControl/getMonthday  data(maxDay)
sorvane/photoControl/getScheduleLabels  data(id scheduleLabel)
sorvane/photoControl/getStoreSchedule  data(list(id storeId type week serviceStartTime serviceEndTime maximumCapacity onlineCapacity isService scheduleArea scheduleLabel teamSchedules(id teamId teamName maximumCapacity useCapacity remainCapacity weekId dayId storeId createTime)) weeks(week num))
sorvane/photoControl/getStoreScheduleSetting  data(scheduleMinute endSchedule)
sorvane/photoControl/list  data(controls(dateStr photoCount photoTotal aiYingCount aiYingTotal selectCount selectTotal lookDesignCount lookDesignTotal lookRefinerCount lookRefinerTotal unPhotoCount unAiYingCount unSelectCount unLookRefinerCount unLookDesignCount nongli markContent takedCount serviceCount serviceTotal designCount) today week)
sorvane/photoControl/list2  data(today controls(schedules(useNum totalNum unScheduleNum inners(serviceTime useNum totalNum unScheduleNum) type) dateStr) week)
sorvane/photoControl/mark/delete
sorvane/photoControl/mark/save
sorvane/photoControl/saveOnLineStatus
sorvane/photoControl/saveOnlinePhotographer
sorvane/photoControl/saveScheduleForbidden
sorvane/photoControl/saveStoreSchedule
sorvane/photoControl/saveStoreScheduleSetting
sorvane/photoControl/updateArrangeColor
sorvane/photoControl/updateArrangeRemark
sorvane/photoControl/updateColor
sorvane/photoControl/updateColorStatus
sorvane/photoControl/updateLookDesignerStatus
sorvane/photoControl/updateLookRefinerStatus
sorvane/photoControl/updateServiceScheduleRemark
sorvane/photoControl/updateServiceStatus
sorvane/photoControl/updateServiceTime
sorvane/photoControl/workOrderInfo  data(photographerStartDate photographerEndDate arrangeNum seryName seryPrice customerName customerMobile scenicName clothNum photographer photoAssistant dresser dresserAssistant guidance guidanceAssistant clerkName remark)
sorvane/photograph/anginYuYue
sorvane/photograph/appointmentShooting  data(id serviceTime useCapacity maximumCapacity remainCapacity scheduleLabel week serviceStartTime serviceEndTime forbiddenCapacity teamSchedules(teamId teamName dayId))
sorvane/photograph/checkDownloadZip  data(result downloadUrl)
sorvane/photograph/getDetail/:  data(orderNum customerName customerMobile seryName seryPrice arrears addPickPrice deliveryWay babyData(relaName babyBirthday babySex) photographerStatus photographerDate photographer beginnerStatus beginnerDate beginner selectStatus selectDate selectner refinerStatus refinerDate refiner designerStatus designerDate designer dresser guidance clerkName isSended senderDate sender isTaked takedDate)
sorvane/photograph/getOrderImgs  data(imgs(id imgName imgUrl offlineImg offlineThumbnail offlineThumbnail2 thumbnailUrl thumbnailUrl2 thumbnailTime sourceStoreName remark customerRemark isDel isSync accountingStatus productNames detailIds byImgId) videos(id videoName offlineUrl isDel isSync sourceStoreName remark customerRemark isAccounting productNames detailIds byVideoIds) notSyncImgNum notSyncVideoNum id thumbnailUrl)
sorvane/photograph/list  data(content(orderNum orderId growNum customerId customerName motherMobile photographerId dresserId guidanceId beginnerId refinerId designerId photographerDate))
sorvane/photograph/selectGurer  data(id name)
sorvane/photograph/selectOrderMsgByOrderId  data(orderNum motherName fatherName babyNames seryName motherMobile fatherMobile clerkName)
sorvane/photograph/selectProcuct  data(content(productName productPrice num remark) totalElements)
sorvane/photograph/selectYuYue  data(clerkName createTime remark)
sorvane/photograph/update/accounting/status
sorvane/picture/deleteImg
sorvane/picture/export
sorvane/picture/import
sorvane/picture/insertRemarkImg
sorvane/picture/saveOrderImg
sorvane/picture/showCompressTime  data
sorvane/picture/showPushYunStatus  data(count unFinishCount pushingCount)
sorvane/picture/updateLookRepaireStatus
sorvane/quickMenu/addQuickMenu
sorvane/quickMenu/deleteQuickMenu
sorvane/quickMenu/getList  data(id menuId sort)
sorvane/quickMenu/updateMenuSort
sorvane/refined/addRemark
sorvane/remak/insertremak
sorvane/remak/selectReamrk  data(content(content operateName operateStep time) totalElements)
sorvane/remark/deleteRemark
sorvane/remark/getRemarks  data(content(id content operateName operateStep createTime imgUrl) totalElements)
sorvane/remark/insertRemark
sorvane/return/addStoreReturn
sorvane/return/getStoreReturn  data(content(name returnMothodValue returnResultValue returnVisit) storeLabels(id labelId labelValue))
sorvane/role
sorvane/role/:
sorvane/role/addRole
sorvane/role/edit/:  data(model(name remark storeId) permissionIds)
sorvane/role/roleList  data(content(id name remark storeId originStoreName createTime perms) totalElements)
sorvane/role/sync  data(storeName successCount failMessage)
sorvane/role/update
sorvane/selectedFilm/addPickOrderTrade
sorvane/selectedFilm/addProductImgs
sorvane/selectedFilm/addProductVideos
sorvane/selectedFilm/cancelProductImgs
sorvane/selectedFilm/cancelProductVideos
sorvane/selectedFilm/checkStoreManager  data(random)
sorvane/selectedFilm/delAddPickProducts
sorvane/selectedFilm/delSelectedFolder
sorvane/selectedFilm/deleteImgByIds
sorvane/selectedFilm/deleteVideoByIds
sorvane/selectedFilm/getConfirmInfo  data(storeName customerName babyName customerMobile arrangeNum seryName seryPrice addPickPrice chargePrice clerkName photographer dresser guidance selectner photographerUploadDate selectFinishDate lookRefinerStartDate lookRefinerEndDate lookDesignerStartDate lookDesignerEndDate bookingPickUp addPickCount selectNum totalNum remark printInstructions sealUrl customerConfirmSelectContentUrl customerConfirmRefinerUrl customerConfirmDesignerUrl productImgs(productName remark pNumber productNum imgNum images(imgId imgName imgRemark offlineThumbnail2 thumbnailUrl2) videos(imgId videoName remark)) orderServices(productName pNumber productNum) ruDiImgs(imgName imgRemark) ruCeImgs(imgName imgRemark) storeCustomer(provinceName cityName countryName address))
sorvane/selectedFilm/getImgSelectCount  data(selectCount selectNum refinedNum addPickCount)
sorvane/selectedFilm/getImgsByDetailId  data(imgs(id imgName offlineThumbnail2 offlineThumbnail offlineImg thumbnailUrl2 thumbnailUrl isDel productNames detailIds remark byImgId) videos(id videoName offlineUrl isDel productNames detailIds remark byVideoIds))
sorvane/selectedFilm/getOriginBeginImgCount  data(originCount originVideoCount originNotSyncCount originVideoNotSyncCount beginCount beginVideoCount beginNotSyncCount beginVideoNotSyncCount)
sorvane/selectedFilm/getPickOrderTrades  data(id orderId growNum collectedTypeId collectedType secondSaleType scenicName addProduct receivables arrears payee payeeId payeeClerks(${clerk}) departmentId)
sorvane/selectedFilm/getProductImgsByOrderId  data(productName totalProductCount detailId productId)
sorvane/selectedFilm/getSelectCacheSetting  data(cacheStatus)
sorvane/selectedFilm/getSelectImgs  data(imgs(id offlineThumbnail2 thumbnailUrl2 offlineImg offlineThumbnail thumbnailUrl accountingStatus remark customerRemark thumbnailTime imgUrl imgName isDel productNames detailIds byImgId sourceStoreName isAccounting isSync) videos(id offlineUrl isAccounting remark customerRemark videoName isDel productNames detailIds byVideoIds isSync sourceStoreName accountingStatus) notSyncImgNum notSyncVideoNum)
sorvane/selectedFilm/getSelectSoundRecords  data(content(orderId growNum fileName fileUrl timeLength fileSize) totalElements)
sorvane/selectedFilm/getSelectedFilmInfo  data(lookRefinerSubId lookDesignerSubId lookRefinerStartDate lookRefinerEndDate lookDesignerStartDate lookDesignerEndDate bookingPickUp designerDate takedTime tSorvaneRemarks refinerCount designerCount rongCount duibiCount paibanCount refinedNum addMoneyCount arrears customerName imgTotal addImgCount imgAddDiCount imgAddCeCount custmerName)
sorvane/selectedFilm/getSelectedFolderImgList  data(id imgName offlineThumbnail2 offlineThumbnail offlineImg thumbnailUrl2 thumbnailUrl isDel productNames detailIds remark byImgId)
sorvane/selectedFilm/getSelectedFolderList  data(id folderName)
sorvane/selectedFilm/getSelectedFolderTemplate  data
sorvane/selectedFilm/getVideoSelectCount  data(selectCount selectNum refinedNum addPickCount)
sorvane/selectedFilm/insertProductImg
sorvane/selectedFilm/moveSelectedFolderImg
sorvane/selectedFilm/reSelect
sorvane/selectedFilm/recoverImgByIds
sorvane/selectedFilm/recoverVideoByIds
sorvane/selectedFilm/saveSelectImgCount/:/:
sorvane/selectedFilm/saveSelectInfo
sorvane/selectedFilm/saveSelectedFolder
sorvane/selectedFilm/saveSelectedFolderTemplate
sorvane/selectedFilm/saveSoundRecord
sorvane/selectedFilm/selectEnd
sorvane/selectedFilm/switchNext
sorvane/selectedFilm/unSelectedImg  data(imgs(id imgName offlineThumbnail2 offlineThumbnail offlineImg thumbnailUrl2 thumbnailUrl isDel productNames detailIds remark byImgId) videos(id videoName offlineUrl isDel productNames detailIds remark byVideoIds))
sorvane/selectedFilm/updateSeryProducts
sorvane/selectedFilm/useSelectedFolderTemplate
sorvane/setting/deleteVersionById
sorvane/setting/getSystemTime  data
sorvane/setting/getVersionById  data(versionTitle versionDescribe videoList(url name duration videoId) id productType versionNum videos)
sorvane/setting/helpCenter/create
sorvane/setting/helpCenter/delete/:
sorvane/setting/helpCenter/list  data(content(id value typeValue help_title create_time status) pageable(pageNumber pageSize) totalElements)
sorvane/setting/version/list  data(content(id versionNum versionTitle createTime productType status) pageable(pageNumber pageSize) totalElements)
sorvane/setting/version/save
sorvane/setting/version/updateVersionStatus
sorvane/sms/sendMessage
sorvane/store  data(branchData(branchStoreId branchStoreName))
sorvane/store/addFreeStore
sorvane/store/addStore
sorvane/store/addStoreService
sorvane/store/checkStoreName
sorvane/store/createStore  data(${userRecord})
sorvane/store/delete/:
sorvane/store/editStoreServiceByStoreId/:  data(storeId marketUserId saleUserId serviceUserId operationsUserId technicalUserId)
sorvane/store/findService  data(*)
sorvane/store/findStoreById  data(storeAttach(orderInstructions) sealUrl province city country provinceName cityName countryName storeSetting(onlinePhotographer validReselect)) selectScheduleStatus
sorvane/store/getCurrentStore  data(id storeName province provinceName city cityName country countryName address longitude latitude customerServerMobile telephone startTimeAm endTimePm orderDelTime qrUrl logo businessLicense sealUrl isWatermark watermarkFont watermarkTransparent watermarkFontSize validReselect showPremoney showProductPrice isSendMsg isMobileCode)
sorvane/store/getDepartmentList  data(id departmentName)
sorvane/store/getDravelStoreList/:  data(id storeName registTime address bossName bossPhone)
sorvane/store/getSaleDepartmentList  data(id departmentName)
sorvane/store/getStoreMarketActivity  data(id isShow1)
sorvane/store/info  data(storeName fullAddress customerServerMobile)
sorvane/store/join/map  data(provinceName *)
sorvane/store/listByMasterStore  data(id storeName)
kestrow_open_platform/sorvane/store/listPage  data(totalElements content(id store_name))
storeApi/sorvane/store/listPage  data(content(id storeName))
sorvane/store/saveStoreSchedule
sorvane/store/saveStoreSerys
sorvane/store/setting/getSettingInfo  data(isLocalCompress id storeId otherPaymentInCrm orderDelTime isMobileCode showSelectDialog showPremoney isSendMsg validReselect showProductPrice exportFolder showSelectBall downImgType achievementAudit showSelectKeyMap allowDelAuditPass allowEditAuditPass afterAchievementOn selectScheduleStatus lookDesignerScheduleStatus openUseSchedule lookRefinerScheduleStatus selectImgType selectImgStatus showShop photoScheduleStatus exportNameRemark beginnerSelectType downImgAfterTaked isOpenCustomerRemark sendProductType downImgAfterSelected downImgAfterRefined downImgAfterDesigned selectRefinerStatus selectExportSuffix selectHideOriginalImg otherPaymentInFinance depositInFinance defaultAuditStatus reportSaleReceivableList autoPushYuns printerA4 printerTriplicate channelRequired developerRequired deleteImgLimits autoSoundRecord selectLookRefinerDateRequire printerType)
sorvane/store/setting/saveSettingInfo
sorvane/store/update
sorvane/store/updateOnline/:/:
sorvane/store/updatePrintInstructions
sorvane/storeClerk  data(totalElements content(id headUrl name account rolesData(roleName) status average createTime))
sorvane/storeClerk/:
sorvane/storeClerk/userInfo  data(name head_url store_name)
sorvane/storedevice/list  data(data(id remoteAccount remotePassword) count)
sorvane/storedevice/update
sorvane/sysLog/fingByParams  data(totalElements content(storeName userName method params ip time createTime))
sorvaneOrder/album/activities  data(ossStatus activityStatus activityId)
sorvaneOrder/album/list  data(list(id customerName motherMobile growNum sorvaneImgVoList(thumbnailUrl2 thumbnailUrl imgUrl)) total)
sorvaneOrder/pre/activities  data(activityStatus ossStatus activityId)
sorvaneOrder/pre/list  data(list(id customerName customerMobile growNum sorvaneImgVoList(thumbnailUrl2 thumbnailUrl imgUrl)) total)
sorvaneStore/coupon/create
sorvaneStore/coupon/del/:
sorvaneStore/coupon/list  data(content(id coupon_name coupon_way coupon_threshold coupon_money use_start_time use_end_time create_time is_get seryId seryName) totalElements pageable(pageNumber pageSize))
sorvaneStore/coupon/update/:/:
sorvaneStore/sampleLibrary/createSampleLibrary
sorvaneStore/sampleLibrary/createSampleShare
sorvaneStore/sampleLibrary/findById/:  data(id type sampleTitle status buyLinks urls lampUrls videoUrls thumbnailUrls waterUrls content)
sorvaneStore/sampleLibrary/list  data(content(id value sample_title create_time status isUser) totalElements)
sorvaneStore/sampleLibrary/updateStatus/:/:
sorvane_manage_micro  *
stage/grow/rule/delete/:
stage/grow/rule/list  data(id originalType originalTypeCode originalTypeName targetType targetTypeCode targetTypeName orderDays marryDays expectedDays birthDays status)
stage/grow/rule/save
stage/grow/rule/serviceType  data(id originalType originalName targetList(id targetType targetName))
studio/app/push/delete/:
studio/app/push/list  data(content(pushId pushTitle pushContent pushType contentName roleName pushTime pushStatus) totalElements)
studio/app/push/save
studio/app/push/trigger/:
studio/article/list  data(content(id title))
studio/category/delete/:
studio/category/detail/:  data(id parentId categoryName categoryType iconUrl iconActivateUrl createTime sort)
studio/category/list  data(content(id parentId categoryName categoryType iconUrl iconActivateUrl createTime sort) totalElements)
studio/category/save
studio/category/update
studio/comment/fileUrl/save
studio/comment/list  data(content(id course_name comment_info comment_time nick_name status) totalElements pageable(pageNumber pageSize))
studio/comment/update
studio/comment/url  data(url(id url status) fileUrl(id videoUrl status))
studio/comment/url/save
studio/course/city/list  data(id cityName)
studio/course/classify/list  data(id className)
studio/course/del/:
studio/course/department  data(TCourseSysUser(*))
studio/course/findById/:  data(id courseName referencePrice courseType courseClassify score virtualNum lecturerArr headmaster picUrl shareUrl courseProperties categoryTypes courseDetail videos(*) audio(*) status)
studio/course/headMaster  data(id name)
studio/course/lecturer  data(id name)
studio/course/list  data(content(id courseName picUrl shareUrl referencePrice score courseProperties studyNum virtualNum headmasterName lecturerNames browseRecord) totalElements pageable(pageNumber pageSize))
studio/course/move
studio/course/order/list  data(money(order_money pay_money discount_money refund_money) page(content(id deposit_no course_name nick_name group_num deposit_payment deposit_paytime sign_num order_money pay_money deposit_discount discount_money refund_money order_status) totalElements pageable(pageNumber pageSize)))
studio/course/save
studio/course/schedule/baoman/:
studio/course/schedule/del/:
studio/course/schedule/findById/:  data(id courseId city courseCost applyMoney applyMoneyDepict lowerPrice lowerPriceDepict totalNum openCondition tailType hotelName coordinate signScope isCoupon isBargain isSafflower applyStartTime applyEndTime classStartTime classEndTime onlineUrl learningMaterials batchNo courseBargainingRules(minMoney maxMoney startTime endTime courseMinMoney) sorvaneAboutLabelList(labelId))
studio/course/schedule/list  data(*)
studio/course/schedule/lists  data(content(id courseId courseName city apply_start_time apply_end_time class_start_time class_end_time group_num apply_money total_num apply_num open_condition browse_record sort status is_grounding) totalElements pageable(pageNumber pageSize))
studio/course/schedule/save
studio/course/schedule/update/:/:
studio/course/simpleList  data(id courseName courseProperties)
studio/course/type/list  data(id typeName)
studio/discover/delete/:
studio/discover/detail/:  data(articleTypeId articleDetail id createTime publishTime readingVolume status subTypeId labelIdList articleTitle coverUrl articleIntroduction isBanner isHot isScroll)
studio/discover/list  data(content(id articleTitle articleType subType coverUrl isBanner isHot createTime publishTime readingVolume status) totalElements)
studio/discover/popular/:  data(article(articleTitle articleIntroduction articleDetail) articleList(id coverUrl articleTitle))
studio/discover/save
studio/discover/updateStatus/:/:
studio/file/createFolder
studio/file/del/:
studio/file/deleteSelectedFile
studio/file/findByParentId/:  data(id fileName fileSize createTime url fileType)
studio/file/img/9  data
studio/file/updateFile
studio/fodderIntegralRule/add
studio/fodderIntegralRule/delById/:
studio/fodderIntegralRule/edit
studio/fodderIntegralRule/findById/:  data(id ruleName fodderType ruleType thresholdValue total createTime)
studio/fodderIntegralRule/findList  data(content(id ruleName fodderType ruleType total thresholdValue createTime) totalElements)
studio/goods/order/deliver/:
studio/label/delByLabelId/:
studio/label/getLabelTree  data(labelId labelName childrenList(labelId labelName childrenList(labelId labelName)))
studio/label/getListByParams  data(labelId labelName labelType firstClassId secondClassId)
studio/label/save
studio/material/delete/:
studio/material/detail/:  data(id content tSorvaneLabelVOs(labelId labelName) summary coverUrl description sourcesDetail thumbnailUrl issuedTime shareNum collectNum imgUrlList auditStatus)
studio/material/findAuditList  data(content(id content coverUrl createTime storeName auditStatus tSorvaneLabelVOs(labelId labelName) issuedTime) totalElements)
studio/material/list  data(content(id content coverUrl issuedTime shareNum collectNum) totalElements)
studio/material/save
studio/material/updateAuditStatus
studio/member/order/export
studio/news/findList  data(content(id content))
studio/poster/category  data(id parentId categoryName sort)
studio/poster/del/:
studio/poster/findByParams  data(content(id posterName url createTime auditStatus categoryId1 categoryId2) totalElements)
studio/poster/save
studio/poster/updateAuditStatus
studio/push/del/:
studio/push/list  data(id title content createTime status)
studio/push/save
studio/report/emp/info  data(userName totalNum)
studio/report/link  data(todayShareNum shareGrowthRate shareGrowthType todayBrowsNum browsGrowthRate browsGrowthType todayCustomerNum customerGrowthRate customerGrowthType todayReturnNum returnGrowthRate returnGrowthType)
studio/sorvane/dict/child/:  data(id value)
studio/sorvane/dict/discoreArticle  data(id value)
studio/sorvaneProduct/delete/:
studio/sorvaneProduct/info/:  data(productInfo id createDate status productName productTitle hadUrl productIntroduction price)
studio/sorvaneProduct/list  data(id productName productTitle hadUrl productIntroduction createDate price status productInfo)
studio/sorvaneProduct/save
studio/sorvaneProduct/updateStatus
studio/super/dict/getData  data(id value)
studio/version/delete/:
studio/version/info/:  data(id type url versionNmber content)
studio/version/list  data(id versionNmber url type status createTime content)
studio/version/save
studio/video/category/list  data(id categoryName)
studio/video/delete/:
studio/video/detail/:  data(id videoName url pictureUrl thumbnailUrl categoryId sources fileSize mimeType status)
studio/video/list  data(content(id videoName pictureUrl categoryName sources releaseTime browsingNum shareNum getNum commendNum status) totalElements)
studio/video/save
studio/video/update
studio/video/updateStatus/:/:
sync/imgToLocalStore  data(recordId msg)
sync/imgToOtherStore  data(recordId msg)
systemUser/list  data(*)
systemUser/permission  data(acrossStoreTransfer acrossStoreAllot fishCustomer addLabel)
university-manager/banner/img/1  data
university/banner/delete/:
university/banner/findById/:  data(id bannerName url)
university/banner/list  data(id bannerName url createTime)
university/banner/save
university/count/courseDetail/:  data(userName storeName watchTime lastTime)
university/count/courseList  data(list(courseId courseName picUrl totalPeriod studyNum createUser createTime) total)
university/count/storeCreditList  data(list(storeName totalNum totalCredit) total)
university/count/storeStudyDetail/:  data(courseName picUrl lastTime)
university/count/storeStudyList  data(list(storeId storeName totalPeriod courseNum) total)
university/count/userCreditDetail  data(createTime content credit type)
university/count/userCreditDetail/:  data(createTime content credit type)
university/count/userCreditList  data(list(userId userName userCredit) total)
university/count/userExamDetail  data(examName examStartTime examEndTime score status)
university/count/userExamDetail/:  data(examName examStartTime examEndTime score status)
university/count/userExamList  data(list(userId userName totalNum haveNum passNum) total)
university/count/userPlanDetail  data(title endTime totalDays progress status)
university/count/userPlanDetail/:  data(title endTime totalDays progress status)
university/count/userPlanList  data(list(userId userName totalNum finishNum) total)
university/count/userStudyDetail  data(courseName picUrl lastTime)
university/count/userStudyDetail/:  data(courseName picUrl lastTime)
university/count/userStudyList  data(list(userId userName totalPeriod courseNum) total)
university/course/addCourseHeadline
university/course/addcourseinfo
university/course/category/del/:
university/course/category/findById/:  data(id level categoryName parentId parentName sort)
university/course/category/list  data(id categoryName parentId sort level)
university/course/category/update
university/course/category1/list  data(id categoryName parentId sort)
university/course/delByCourseId/:
university/course/delCourseHeadline/:
university/course/delCourseInfo/:
university/course/editCourseHeadline
university/course/editCourseInfo
university/course/find/auditComment  data(list(id courseName userName score comment createTime verifyStatus) total)
university/course/findByCourseId/:  data(courseName sort credit recommendNum picUrl courseDetailList(id url definition))
university/course/findCourseHeadline  data(list(id courseName picUrl studyNum courseType) total)
university/course/findCourseHeadlineById/:  data(courseType courseName picUrl postUrl recommendNum sort vip categoryId1 categoryId2 courseDescription labelIdList questionList(stem type choices answer score))
university/course/findCourseInfo/:  data(courseId courseName sort credit duration type verifyStatus courseDetailList(id url definition))
university/course/findQuestion/:  data(stem score)
university/course/listByStore  data(list(id courseName picUrl courseUrl createUserName storeName verifyStatus) total)
university/course/readExcel  data(stem type choices answer score)
university/course/role/edit
university/course/role/findById  data(name categoryIds)
university/course/role/list  data(list(id name remark) total)
university/course/updateCourseComment
university/course/updateCourseinfo
university/exam/courseQuestion/count  data(id courseName questionNum totalScore)
university/exam/delete/:
university/exam/detail/:  data(id examName courseId questionNum totalScore passScore passCredit notPassCredit validStartTime validEndTime duration remark examUserDetailList(userId userName roleNameList account storeName) courseDetail(id courseName questionNum totalScore))
university/exam/list  data(list(id examName courseId questionNum totalScore passScore passCredit notPassCredit validStartTime validEndTime duration remark) total)
university/exam/read
university/exam/save
university/exam/store/list  data(storeId storeName)
university/exam/store/userList  data(list(userId userName account storeName roleNameList) total)
university/exam/update
university/exam/user/examQuestion  data(list(examQuestionId examUserId userId type stem choices answer questionScore userAnswer userScore isCorrect isRead))
university/exam/userList  data(examUserId userName score status)
university/exercise/delete/:
university/exercise/detail/:  data(id exerciseName num exerciseUserDetailList(userId userName roleNameList account storeName) exerciseBankDetailList(bankId bankName questionNum createTime))
university/exercise/list  data(list(id exerciseName num createTime status) total)
university/exercise/save
university/exercise/update
university/exercise/updateStatus
university/exercise/userList  data(userName account storeName yzNum zqNum)
university/media/upload/checkchunk  data(fileExist)
university/media/upload/download
university/media/upload/mergechunks  data(id name duration)
university/media/upload/register
university/media/upload/uploadchunk
university/order/list  data(list(vipName type userName account orderFrom createTime payTime status) total)
university/paper/delete/:
university/paper/detail/:  data(id paperName totalNum totalScore questionCount(singleNum multipleNum pdNum wdNum) questionDetailList(id stem type score))
university/paper/list  data(list(id paperName totalNum totalScore createTime status) total)
university/paper/questionList/:  data(questionList(stem type score) questionCount(totalNum singleNum multipleNum pdNum wdNum))
university/paper/save
university/paper/update
university/question/bank/delete/:
university/question/bank/findByStore  data(list(bankId bankName questionNum createTime) total)
university/question/bank/list  data(list(bankId bankName questionNum createTime isEdit) total)
university/question/bank/save
university/question/bank/update
university/question/delete/:
university/question/deleteBatch
university/question/detail/:  data(id bankId type stem choices answer analysis)
university/question/importExcel
university/question/list  data(list(id stem type createTime) total)
university/question/save
university/question/update
university/report/store/detail  data(list(courseName watchNum userNum totalPeriod progress) total)
university/report/store/list  data(list(storeId storeName userName telephone courseNum totalPeriod activeNum empNum) total)
university/report/store/notNormal  data
university/report/vipType  data(totalNum)
university/studyplan/addPlanCourse
university/studyplan/del/:
university/studyplan/list/:  data(list(id title createTime endTime credits NAME number status) total)
university/studyplan/studyPlanInfo/list/:  data(list(userId userName progress status) total)
university/studyplan/studyPlanUserInfo/list  data(courseId courseName progress status totalPeriod)
university/userVip/findByStoreId/:  data(storeId userName userVipAccount vipBeginTime vipEndTime vipInfoId)
university/userVip/saveOrEdit
universityApi/course/add/comment
universityApi/course/category  data(value label courseTotal children(value label courseTotal))
universityApi/course/find/comment  data(list(profilePicture userName createTime comment))
universityApi/course/find/findById  data(courseId courseName courseUrl picUrl studyNum score commentNum)
universityApi/course/learning
universityApi/course/list  data(list(id picUrl courseName) total)
universityApi/exam/detail  data(examName score passScore totalScore duration)
universityApi/exam/list  data(list(examUserId examName duration examEndTime validStartTime validEndTime userStartTime examStatus status))
universityApi/exam/questionDetailList  data(list(type stem questionScore choices userAnswer answer userScore isCorrect isRead))
universityApi/exam/questionList  data(list(examQuestionId questionId type stem questionScore choices userAnswer))
universityApi/exam/resultList  data(userName score)
universityApi/exam/start  data(list(examQuestionId questionId type stem questionScore choices userAnswer))
universityApi/exam/stepOut
universityApi/exam/submit
universityApi/exam/userExamDetail/:  data(examUserId examId examName examStartTime examEndTime validStartTime validEndTime userStartTime duration passScore totalScore passCredit courseId examStatus status)
universityApi/period/getUserPeriodCreditCount  data(totalPeriod totalCredit)
universityApi/period/totalPeriod  data(userId headUrl username todayperiod)
universityApi/studyPlan/findPlanCourse  data(title userName timeTotal credits finishedCourseTotal courseTotal userCourseInfos(courseId courseName progress totalPeriod))
universityApi/studyPlan/list  data(list(id title progress startTime endTime status) total)
universityApi/user/LearningRecordList  data(list(userName headUel lastTime courseId courseName studyNum commentNum type))
universityApi/user/findCourseComment/:  data(createTime courseName comment courseId studyNum commentNum)
universityApi/user/findCreditMonthTotal  data(list(userId headUrl userName creditTotal rankNum) creditTotal rankNum)
universityApi/user/findCreditRecordDetail  data(createTime content credit type)
universityApi/user/findCreditRecordTotal  data
universityApi/user/findCreditTotal  data(rankNum list(rankNum headUrl userName creditTotal))
universityApi/user/findLearningRecord  data(courseName courseProgress lastTime courseId courseDetail picUrl watchTime)
universityApi/user/findLearningRecordByuserId/:  data(courseId courseName lastTime studyNum commentNum type)
user/binding
user/findByWxInfo/:  data(unionid nickName profilePicture dingUnionid dingName)
user/forgetPassword
user/getGroupStoreList  data(groupList(id name managerName logoUrl createTime) storeList(id name managerName logoUrl createTime))
user/getLastStore  data(storeId storeName)
user/getNewElectronVersion  data(version isCoerce)
user/login  data(${userRecord})
user/refreshUserInfo  data(${userRecord})
user/wxLogin  data(${userRecord})
video/activity/lastPreActivityInfo  data(id activityType storeName storeAddress storePhone shareTitle shareIco originUrl activityStime activityEtime backgroundColor backgroundMusic mergeRight rightsUrl friendRightsList(inviterPersonNum productIds) isStatistics activityStatus userPhone seryId allowSave luckBagRightsUrl payType shareRights tabId activityStyle bannerInfos(bannerUrl))
video/activity/save
video/activity/videoActivityInfo/:  data(id activityType storeName storeAddress storePhone shareTitle shareIco originUrl activityStime activityEtime backgroundColor backgroundMusic mergeRight rightsUrl friendRightsList(inviterPersonNum productIds) isStatistics activityStatus userPhone seryId allowSave luckBagRightsUrl payType shareRights tabId activityStyle bannerInfos(bannerUrl))
video/deleteVideos
video/import
video/insertRemarkVideo
video/updateAccounting
weChat/getEvaluateQrCode  data
websiteModule/add
websiteModule/addGroup
websiteModule/edit
websiteModule/getFirstList  data(moduleId moduleName moduleNameEn coverUrl iconUrl status description parentId level sort moduleStorey caseShowType moduleStorey1 moduleStorey2 moduleStorey3 categoryTitleShow1 categoryTitleShow2 categoryTitleShow3 isHomePage moduleLayout isLayerMask moduleNameIsShow moduleNameHorizontalSetting moduleNameVerticalSetting moduleStyle storeId)
websiteModule/getModuleTree  data(moduleId moduleName secModuleMapList+ lastModule)
websiteOffer/delWebsiteApply
websiteOffer/export
websiteOffer/getMicroReport  data(total rows(id customerId createTime customerName customerMobile sourceType customerWeChatNumber predictShootTime clerkName remark))
weichat/auth/build/auth/url/:  data
weichat/batch/release
weichat/miniapp/operate/query/privacy/setting/:/:  data(ownerSetting(contact_email contact_phone contact_qq contact_weixin notice_method store_expire_timestamp) privacyList(privacy_key) settingList(privacy_key privacy_text))
weichat/miniapp/operate/set/user/privacy/setting/:
weichat/miniapp/operate/submit/code/audit/:
wxPush/deletePushRule
wxPush/getPushRecordList  data(content(storeName orderNum customerName customerMobile serviceTypeName stepName pushTime responseStatus) totalElements)
wxPush/getPushRuleById  data(id storeName stepParentId stepParentName stepId ruleName triggerStatus timeCount timeUnit time status createTime createrName updateTime updaterName wxPushTemplate(templateParams))
wxPush/getPushRules  data(id storeName stepParentId stepParentName stepId ruleName triggerStatus timeCount timeUnit time status createTime createrName updateTime updaterName)
wxPush/getPushSteps  data(id stepName steps(id stepName))
wxPush/getPushTemplateByStepId  data(templateParams)
wxPush/savePushRule
wxPush/updatePushRuleStatus
`
