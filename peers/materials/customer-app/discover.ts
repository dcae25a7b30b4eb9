import { popularTypeId } from '../../../facts/codes'
import { publishStates } from '../../../facts/content'
import { appPushPage } from '../../common/callers'
import { picture, type Motif } from '../../demo-files'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { isDecision, type PublishState } from '../publishing'
import { articleText } from './articleText'
import { appDictTypes, blankArticle, isTooLong, offlineTypeId, tooLongText } from './records'

export const discoverPage = '/discoverArticle'
const gone = refuse('该文章不存在或已删除')

/** The reading lists know the first three by their places: news, popular articles, offline courses. */
const types: [id: number, name: string, parts: string[]][] = [
  [popularTypeId - 1, '行业新闻', ['影楼经营', '行业动态']],
  [popularTypeId, '热门文章', ['亲子时光', '拍摄攻略', '产品故事']],
  [offlineTypeId, '线下课程', ['摄影课', '门店管理课']],
  [popularTypeId + 2, '宝宝成长', ['新生儿', '百天到周岁', '幼儿园']],
]
const labels = ['满月照', '周岁照', '全家福', '孕妇照', '节日主题', '服装搭配', '新店开业']

type ArticleLine = [
  part: string,
  motif: Motif,
  title: string,
  introduction: string,
  state: PublishState,
  daysAgo: number,
  views: number,
  more?: { isBanner?: number; isHot?: number; labels?: string[] },
]
const lines: ArticleLine[] = [
  [
    '亲子时光',
    'family',
    '把周末留给一张全家福',
    '不用等到过年。普通的周末，穿上最舒服的衣服，就是最好的时候。',
    'published',
    1,
    3862,
    { isBanner: 1, isHot: 1, labels: ['全家福'] },
  ],
  [
    '拍摄攻略',
    'child',
    '周岁照前一晚，请让宝宝早点睡',
    '摄影师最想告诉爸爸妈妈的六件小事，从午睡时间到随身的小零食。',
    'published',
    3,
    5127,
    { isHot: 1, labels: ['周岁照'] },
  ],
  [
    '产品故事',
    'album',
    '一本相册要走过多少双手',
    '从选片到装订，跟着一本相册走完它的二十一天。',
    'published',
    6,
    1490,
    { isHot: 1 },
  ],
  [
    '新生儿',
    'child',
    '新生儿照为什么要在十五天内拍',
    '这时的宝宝睡得最沉，姿势也最柔软。房间的温度要有二十六度。',
    'published',
    8,
    2714,
    { labels: ['满月照'] },
  ],
  [
    '百天到周岁',
    'gift',
    '抓周摆什么，老人和年轻人都满意',
    '十二件常见的抓周物件和它们的寓意，附一份摆放示意。',
    'published',
    12,
    1983,
    { isBanner: 1, labels: ['周岁照', '节日主题'] },
  ],
  [
    '影楼经营',
    'camera',
    '淡季的三家影楼：他们把时间花在了哪里',
    '回访、培训、样片更新，三位店长各讲了一件做对的事。',
    'published',
    15,
    864,
  ],
  [
    '行业动态',
    'frame',
    '今年的相框更轻了：秋季展会见闻',
    '环保板材和无酸卡纸成为主角，交货期普遍缩短到七天。',
    'published',
    19,
    1206,
    { isBanner: 1 },
  ],
  [
    '拍摄攻略',
    'clothes',
    '全家人的衣服怎样配颜色',
    '三种不会出错的配色，和一种请尽量避开的。',
    'takenDown',
    24,
    3310,
    { labels: ['服装搭配', '全家福'] },
  ],
  [
    '幼儿园',
    'scene',
    '毕业照不只是站成三排',
    '给老师和家长的拍摄提案：操场、教室和最后一次午睡。',
    'published',
    30,
    947,
  ],
  ['摄影课', 'camera', '春季儿童引导课开始报名', '两天一夜，小班教学，带一名助理可减免住宿。', 'published', 33, 412],
  ['门店管理课', 'print', '店长训练营第六期', '从排班到复盘，六位讲师，三十个名额。', 'takenDown', 58, 655],
  ['影楼经营', 'print', '一家社区照相馆的三十年', '老板说，秘诀是记住每个孩子的小名。', 'published', 71, 1327],
  ['行业动态', 'scene', '实景影棚走进商场', '周末客流多，排期也更满：四家门店的选址经验。', 'published', 83, 968],
  ['影楼经营', 'gift', '会员日应该送什么', '比起折扣，老顾客更在意被记得。', 'published', 96, 745],
  ['亲子时光', 'couple', '十年以后再拍一次婚纱照', '三对夫妻带着孩子回到了当年的外景地。', 'draft', 0, 0, { isHot: 1 }],
]

export function seedDiscover({ collection }: Studio) {
  const dict = collection('dictEntries')
  const add = (dictType: string, value: string, parentId = 0, id?: number) =>
    dict.insert({ id, storeId: 0, dictType, value, parentId })
  for (const [id, name] of types) add(appDictTypes.articleType, name, 0, id)
  const parts = types.flatMap(([id, , names]) => names.map((name) => add(appDictTypes.articleType, name, id)))
  const known = labels.map((name) => add(appDictTypes.aboutLabel, name))

  for (const [part, motif, title, introduction, state, daysAgo, readingVolume, more = {}] of lines.toReversed()) {
    const { id: subTypeId, parentId } = parts.find(({ value }) => value === part)!
    const { labels: labelled = [], ...flags } = more
    collection('discoverArticles').insert({
      ...blankArticle,
      ...flags,
      articleTypeId: parentId,
      subTypeId,
      labelIdList: known.filter(({ value }) => labelled.includes(value)).map(({ id }) => id),
      articleTitle: title,
      coverUrl: picture(motif, title),
      articleIntroduction: introduction,
      articleDetail: articleText(motif, title, [
        introduction,
        '我们和几位顾客、几位同事聊了聊，把他们说的话记在这里。每家的情况不同，挑适合自己的就好。',
        '到店前可以先和门市约好时间，当天会有专人陪同。照片会在七个工作日内发到手机上。',
      ]),
      createTime: minutesAgo(daysAgo * 1440 + 190),
      publishTime: state === 'draft' ? '' : minutesAgo(daysAgo * 1440 + 20),
      readingVolume,
      status: publishStates[state],
    })
  }
}

/** A page of articles; the names of their categories stand beside the ids. */
const list = route('get', 'studio/discover/list', [discoverPage, appPushPage], ({ collection, query }) => {
  const found = filterRows(collection('discoverArticles').all().toReversed(), query, {
    articleTitle: true,
    isBanner: true,
    isHot: true,
    discoverTypeId: ({ articleTypeId }, id: string) => String(articleTypeId) === id,
    subTypeId: true,
  })
  const nameOf = (id: unknown) => collection('dictEntries').find(id)?.value ?? null
  const rows = found.map((article) => ({
    ...article,
    articleType: nameOf(article.articleTypeId),
    subType: nameOf(article.subTypeId),
  }))
  return ok(pageOf(rows, query))
})

export const discoverEndpoints = [
  list,
  route('get', 'studio/discover/detail/:id', discoverPage, ({ collection, params }) => {
    const article = collection('discoverArticles').find(params.id)
    return article ? ok(article) : gone
  }),
  route('post', 'studio/discover/save', discoverPage, ({ collection, body }) => {
    const form = saveForm(body, blankArticle)
    const isWhole = form.subTypeId && form.articleTitle && form.coverUrl && form.articleIntroduction
    if (!isWhole) return refuse('请补全分类、标题、封面图和内容摘要')
    if (isTooLong(form.articleIntroduction)) return refuse(tooLongText)
    const articles = collection('discoverArticles')
    if (body.id) return articles.patch(body.id, form) ? ok() : gone
    articles.insert({
      ...form,
      createTime: momentText(),
      publishTime: '',
      readingVolume: 0,
      status: publishStates.draft,
    })
    return ok()
  }),
  route('post', 'studio/discover/updateStatus/:id/:status', discoverPage, ({ collection, params }) => {
    const { id, status = '' } = params
    const article = collection('discoverArticles').find(id)
    if (!article) return gone
    if (!isDecision(status)) return refuse('状态不正确')
    const publishTime = status === publishStates.published ? momentText() : article.publishTime
    collection('discoverArticles').patch(id, { status, publishTime })
    return ok()
  }),
  route('get', 'studio/discover/delete/:id', discoverPage, ({ collection, params }) => {
    if (!collection('discoverArticles').find(params.id)) return gone
    collection('discoverArticles').remove(params.id)
    return ok()
  }),

  route('get', 'studio/sorvane/dict/discoreArticle', 'everybody', ({ collection }) =>
    ok(collection('dictEntries').where({ dictType: appDictTypes.articleType, parentId: 0 })),
  ),
  route('get', 'studio/sorvane/dict/child/:id', 'everybody', ({ collection, params }) =>
    ok(collection('dictEntries').where({ dictType: appDictTypes.articleType, parentId: Number(params.id) })),
  ),
  route('get', 'studio/super/dict/getData', 'everybody', ({ collection, query }) =>
    query.code === appDictTypes.aboutLabel
      ? ok(collection('dictEntries').where({ dictType: appDictTypes.aboutLabel }))
      : refuse('没有这个字典'),
  ),
]
