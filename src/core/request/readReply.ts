/** How the name of a number ends: `seryTypeId`, `auditStatus`, `orderCount`. */
const endings = new Set(
  `id status type sort num count total money amount fee arrears score credit size width capacity period day unit way show
  layout pages elements`.split(/\s+/),
)
/** How the name of a flag begins: `isFollow`. */
const beginnings = new Set(['is', 'has', 'no', 'can', 'allow', 'show', 'need'])
/** Called like numbers, but some services mean a text by it, and the page has it as it comes. */
const asSent = new Set(
  `photographerStatus beginnerStatus selectStatus refinerStatus lookRefinerStatus designerStatus lookDesignerStatus
  sendedStatus takedStatus mvStatus photoSchemeStatus pushStatus activityStatus
  isSend isSended isReturnd isReturned isReceive isTaked isDone isBack isPost isAllOk
  isBorn isLunar isLeapMonth isShow isShow1 isManage isBookOnline isOnlineBook isDownloadOriginalPhoto
  isCoupon isUseCoupon isBargain isSafflower showMoney
  loginType dictType ruleType remindType fodderType categoryType orderSourceType payType
  roleId payeeId payMethodId
  cardNum versionNum clothNum goodsNum astrictNum activityMinNum activityPageNum inviterPersonNum`.split(/\s+/),
)

const known = new Map<string, boolean>()
function isNumber(name: string) {
  let answer = known.get(name)
  if (answer === undefined) {
    const words = name
      .split(/(?=[A-Z])|_|\d+$/)
      .filter(Boolean)
      .map((word) => word.toLowerCase())
    const isFlag = words.length > 1 && beginnings.has(words[0]!)
    answer = (isFlag || endings.has(words.at(-1)!)) && !asSent.has(name)
    known.set(name, answer)
  }
  return answer
}

/** Longer ones number orders and devices, and are never counted with. */
const numeral = /^-?(0|[1-9]\d{0,8})(\.\d+)?$/

/** Not the levels of a tree: that there is none below says something. */
function isList(name: string, fields: object) {
  if (name === 'content') return 'totalElements' in fields
  return /^list$|List$/.test(name) && !/^(sub|child|secModuleMap)List$/.test(name)
}

/**
 * Services send the same count or code as a number here and as text there, and an empty list as null. Strict comparisons,
 * sums and loops would go wrong over it, so what is called like a number or a list is one in the page, at any depth of a
 * reply. `asTexts` names the fields that are texts in this one, because its form offers them so, and `untouched` those that
 * go back as they came.
 */
export function readReply(reply: object, asTexts: readonly string[] = [], untouched: readonly string[] = []) {
  function read(value: unknown, name: string, fields: object): unknown {
    if (untouched.includes(name)) return value
    const isText = asTexts.includes(name)
    if (typeof value === 'string') return !isText && isNumber(name) && numeral.test(value) ? Number(value) : value
    if (typeof value === 'number') return isText ? String(value) : value
    if (value === null) return isList(name, fields) ? [] : null
    if (typeof value === 'object') readAll(value, name)
    return value
  }
  // Replies have tens of thousands of fields: a list of them all would be felt.
  function readAll(fields: object, name: string) {
    // the entries of `storeIds` are called as one of them is
    const entryName = Array.isArray(fields) ? name.replace(/Ids$/, 'Id') : undefined
    const values = fields as Record<string, unknown>
    for (const field in values) {
      const value = values[field]
      const own = read(value, entryName ?? field, fields)
      if (own !== value) values[field] = own
    }
  }
  readAll(reply, '')
}
