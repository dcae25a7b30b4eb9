/**
 * Draws an activity as customers see it. A preview in an editor gets the record from there, at first and after every
 * change; the customers' page brings it along.
 */
const place = document.querySelector('main')
const { view, record: brought } = place.dataset
const questionKind = { choice: '1' }
const kinds = { groupBuy: 1, enrolment: 3, pictures: 4, flashSale: 5, film: 12, paidInvitation: 21 }
const kindsWithFee = [kinds.enrolment, kinds.flashSale, kinds.paidInvitation]
/** The other kinds are for who invites friends. */
const isSold = (kind) => kind < 10

function element(name, attributes = {}, ...children) {
  const node = document.createElement(name)
  for (const [attribute, value] of Object.entries(attributes)) {
    if (value instanceof Function) node.addEventListener(attribute, value)
    else if (value) node.setAttribute(attribute, value)
  }
  node.append(...children.flat().filter(Boolean))
  return node
}
const picture = (src) => element('img', { src, alt: '' })
const tell = (code) => window.parent.postMessage({ data: { code } }, '*')
/** A button that asks the editor for another page of the preview. */
const way = (text, code) => element('button', { type: 'button', click: () => tell(code) }, text)
const section = (title, ...children) => element('section', {}, element('h2', {}, title), ...children)
/** Some fields hold one thing or a list. */
const listOf = (value) => [value].flat().filter(Boolean)

const picturesOf = ({ bannerInfos, bannerUrl }) =>
  listOf(bannerInfos).length ? bannerInfos.map((banner) => banner.bannerUrl).filter(Boolean) : listOf(bannerUrl)
const slides = (record) => {
  const pictures = picturesOf(record)
  return element(
    'div',
    { class: 'slides' },
    pictures.length ? pictures.map(picture) : element('p', { class: 'empty' }, '还没有图片'),
  )
}

function head({ shareTitle, activityStime, activityEtime, shareText }) {
  const days = [activityStime, activityEtime].map((moment) => (moment ?? '').slice(0, 10)).filter(Boolean)
  return element(
    'header',
    {},
    element('h1', {}, shareTitle || '活动标题'),
    shareText && element('p', {}, shareText),
    days.length > 1 && element('p', { class: 'quiet' }, `活动时间：${days.join(' 至 ')}`),
  )
}

function counts({ activityPageNum: people, activityPageBrowse: visits }) {
  const texts = [Number(people) > 0 && `${people} 人已参加`, Number(visits) > 0 && `${visits} 人看过`].filter(Boolean)
  return texts.length > 0 && element('p', { class: 'counts quiet' }, texts.join(' · '))
}

function store(record) {
  const [listed] = listOf(record.activityStoreEntities)
  const name = record.storeName || listed?.storeName
  const address = record.storeAddress || listed?.storePrive
  const phone = record.storePhone || listed?.storePhone
  if (!name && !address && !phone) return undefined
  return section('到店信息', ...[name, address, phone].filter(Boolean).map((text) => element('p', {}, text)))
}

function tune({ backgroundMusic }) {
  return backgroundMusic && element('audio', { src: backgroundMusic, controls: 'controls', loop: 'loop' })
}

const known = new Map()
async function knowGoods({ friendRightsList }) {
  const ids = listOf(friendRightsList).flatMap(({ productIds }) => String(productIds ?? '').split(','))
  const missing = ids.filter((id) => id && !known.has(id))
  if (!missing.length) return
  const reply = await fetch(`/marketSite/goods?ids=${missing.join()}`)
  for (const good of await reply.json()) known.set(String(good.id), good)
}

function tiers({ friendRightsList, rightsUrl, mergeRight }) {
  const rows = listOf(friendRightsList).filter(({ inviterPersonNum, productIds }) => inviterPersonNum && productIds)
  if (!rows.length) return undefined
  return section(
    '邀请好友赢好礼',
    rightsUrl && picture(rightsUrl),
    rows.map(({ inviterPersonNum, productIds }) =>
      element(
        'div',
        { class: 'tier' },
        element('b', {}, `邀请 ${inviterPersonNum} 人`),
        String(productIds)
          .split(',')
          .map((id) => known.get(id))
          .filter(Boolean)
          .map(({ name, url }) => element('figure', {}, picture(url), element('figcaption', {}, name))),
      ),
    ),
    element(
      'p',
      { class: 'quiet' },
      String(mergeRight) === '1'
        ? '达到更高的人数，前面的好礼同样可以领取'
        : '每人只领一档：达到更高的人数，可换成更高一档的好礼；领取后不再更换',
    ),
  )
}

function gifts({ luckBagRightsUrl, shareRights, activityType, goodsNum }) {
  const pictures = [...listOf(luckBagRightsUrl), ...listOf(shareRights)]
  const isPack = Number(activityType) === kinds.pictures
  return (
    pictures.length > 0 && section(isPack ? `活动礼包（共 ${goodsNum || 0} 份）` : '福袋好礼', ...pictures.map(picture))
  )
}

function prices(record) {
  const line = (label, amount) =>
    amount && element('p', { class: 'price' }, `${label} `, element('b', {}, `¥${amount}`))
  const kind = Number(record.activityType)
  const reward = Number(record.isRedPacket) === 1 && Number(record.sharePrice)
  const steps = listOf(record.activityRuleEntity).filter(({ activityMinNum }) => activityMinNum)
  return element(
    'div',
    { class: 'prices' },
    line('原价', isSold(kind) && record.activityPagePrice),
    line('预付', kind === kinds.groupBuy && record.activityPrice),
    line('秒杀价', kind === kinds.flashSale && record.activityPrice),
    line('报名费', kindsWithFee.includes(kind) && Number(record.payPrice) > 0 && record.payPrice),
    kind === kinds.groupBuy &&
      steps.map(({ activityMinNum, activityPrice }) =>
        element('p', {}, `满 ${activityMinNum} 人每人 ¥${activityPrice}`),
      ),
    isSold(kind) && kind !== kinds.pictures && reward > 0 && element('p', {}, `邀请好友付款，每位得 ¥${reward} 红包`),
  )
}

/** What the last people did; an editor shows how it will look. */
function comments({ isShow, comments: texts = ['张** 报名了', '李** 报名了'] }) {
  return String(isShow) === '1' && texts.length > 0 && element('p', { class: 'comments' }, texts.join(' · '))
}

function questions({ activityColumnEntities }) {
  const rows = listOf(activityColumnEntities)
  return (
    rows.length > 0 &&
    section(
      '报名信息',
      rows.map(({ columnType, columnName, labelName, optionOne, optionTwo }) =>
        element(
          'p',
          { class: 'question' },
          labelName || columnName,
          String(columnType) === questionKind.choice ? `：${optionOne} / ${optionTwo}` : '：________',
        ),
      ),
    )
  )
}

/** Formatted text of the store's staff, in a frame where no script or form of it works, as high as the text. */
function description({ activityText }) {
  if (!activityText) return undefined
  const fit = ({ target: frame }) => {
    const text = frame.contentDocument?.documentElement
    if (text) new ResizeObserver(() => (frame.style.height = `${text.offsetHeight}px`)).observe(text)
  }
  const rights = 'allow-same-origin allow-popups allow-popups-to-escape-sandbox'
  const look = '<base target="_blank"><link rel="stylesheet" href="/marketSite/text.css">'
  const text = { class: 'formatted', title: '活动介绍', sandbox: rights, srcdoc: look + activityText, load: fit }
  return section('活动介绍', element('iframe', text))
}

const film = (record) => {
  const [url] = picturesOf(record)
  return url
    ? element('video', {
        src: url,
        controls: 'controls',
        preload: 'metadata',
        controlslist: String(record.allowSave) === '0' && 'nodownload',
      })
    : element('p', { class: 'empty' }, '还没有视频')
}
const ends = ({ firstImageUrl, lastImageUrl }, isLast) => {
  const url = isLast ? lastImageUrl : firstImageUrl
  return url && picture(url)
}
const order = (record) => [
  slides(record),
  comments(record),
  head(record),
  counts(record),
  prices(record),
  gifts(record),
  questions(record),
  description(record),
  store(record),
  tune(record),
]

const views = {
  groupHupeng: (record) => [
    slides(record),
    comments(record),
    head(record),
    prices(record),
    way('查看福利', 'welfare'),
    store(record),
    tune(record),
  ],
  hupengWelfare: (record) => [
    tiers(record) || element('p', { class: 'empty' }, '还没有设置权益'),
    way('返回活动', 'hupeng'),
  ],
  groupForesight: (record) => [
    slides(record),
    head(record),
    way('邀请好礼', 'Welfare'),
    way('福袋', 'gift'),
    store(record),
    tune(record),
  ],
  groupWelfare: (record) => [
    tiers(record) || element('p', { class: 'empty' }, '还没有设置权益'),
    way('返回照片', 'Foresight'),
  ],
  groupGift: (record) => [
    gifts(record) || element('p', { class: 'empty' }, '还没有福袋图片'),
    way('返回照片', 'Foresight'),
  ],
  groupSidelights: (record) => [film(record), head(record), gifts(record), tiers(record), store(record)],
  groupTwovolumes: (record) => [
    ends(record),
    slides(record),
    ends(record, true),
    head(record),
    way('邀请好礼', 'welfare'),
    store(record),
    tune(record),
  ],
  groupTwowelfare: (record) => [
    gifts(record),
    tiers(record) || element('p', { class: 'empty' }, '还没有设置权益'),
    way('返回相册', 'twovolumes'),
  ],
  groupPreview: order,
  seckillPreview: order,
  enrollPreview: order,
  promotionalCopy: order,
  customer: (record) => [
    Number(record.activityType) === kinds.film ? film(record) : [ends(record), slides(record), ends(record, true)],
    comments(record),
    head(record),
    counts(record),
    prices(record),
    gifts(record),
    tiers(record),
    description(record),
    store(record),
    tune(record),
  ],
}

// pictures and films that the customer may not save
place.addEventListener('contextmenu', (event) => place.classList.contains('guarded') && event.preventDefault())

let newest
async function draw(record) {
  newest = record
  await knowGoods(record).catch(() => {}) // the goods show at the next change
  if (record !== newest) return
  document.body.style.setProperty('--colour', record.backgroundColor || '#f85f2e')
  place.classList.toggle('guarded', String(record.allowSave) === '0')
  place.replaceChildren(...views[view](record).flat().filter(Boolean))
}

// a second click would be refused as a second sign-up, and hide the page with the codes
const entry = document.querySelector('form')
const allow = (isAllowed) => () => {
  if (entry) entry.querySelector('button').disabled = !isAllowed
}
entry?.addEventListener('submit', allow(false))
window.addEventListener('pageshow', allow(true))

if (brought) void draw(JSON.parse(brought))
else {
  window.addEventListener('message', ({ source, data }) => {
    if (source === window.parent && data?.code === '200') void draw(data.data)
  })
  place.append(element('p', { class: 'empty' }, '点击预览后，这里显示顾客看到的页面'))
  tell('加载成功')
}
