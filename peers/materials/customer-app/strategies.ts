import { isLeader, isOperator, notAllowed } from '../../common/organisation/access'
import { picture, type Motif } from '../../demo-files'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { articleText } from './articleText'
import { blankCategory, blankStrategy, firstCategoryId, strategyStages, type StrategyCategory } from './records'

export const categoryPage = '/raidersCategory'
export const strategyPage = '/raidersArticle'

const categories: [stage: number, name: string, motif: Motif, parts: string[]][] = [
  [1, '身体准备', 'gift', ['孕前检查', '饮食与运动']],
  [1, '心情与家庭', 'couple', []],
  [2, '产检日历', 'print', ['孕早期', '孕中期', '孕晚期']],
  [2, '待产包', 'gift', ['妈妈用品', '宝宝用品']],
  [2, '孕期留影', 'camera', []],
  [3, '喂养', 'child', ['母乳与奶粉', '辅食']],
  [3, '睡眠', 'scene', []],
  [3, '早教与陪伴', 'family', ['绘本', '户外游戏']],
  [3, '拍照时刻', 'camera', ['满月百天', '周岁']],
]

type StrategyLine = [title: string, category: string, motif: Motif, views: number, favors: number]
const strategies: StrategyLine[] = [
  ['孕前三个月要做的七项检查', '孕前检查', 'print', 1840, 236],
  ['叶酸从什么时候开始吃', '饮食与运动', 'gift', 2310, 418],
  ['两个人一起散步三十分钟', '饮食与运动', 'couple', 765, 92],
  ['怎样告诉家里的老人', '心情与家庭', 'family', 990, 121],
  ['第一次产检带什么证件', '孕早期', 'print', 3120, 640],
  ['糖耐检查前一晚怎么吃', '孕中期', 'gift', 2875, 502],
  ['待产包清单：妈妈的二十件', '妈妈用品', 'clothes', 5406, 1893],
  ['待产包清单：宝宝的十五件', '宝宝用品', 'child', 5122, 1760],
  ['孕妇照最好在第几周拍', '孕期留影', 'camera', 2047, 388],
  ['辅食添加的第一周', '辅食', 'gift', 4630, 1211],
  ['夜里醒了三次，要不要抱', '睡眠', 'scene', 6012, 1544],
  ['零到一岁的二十本绘本', '绘本', 'album', 3377, 905],
  ['下雨天在家里玩的五个游戏', '户外游戏', 'family', 1518, 274],
  ['满月那天怎样拍一张清楚的照片', '满月百天', 'camera', 2290, 431],
  ['周岁照前的一周准备', '周岁', 'child', 3804, 872],
  ['奶粉转换的四天计划', '母乳与奶粉', 'gift', 2952, 617],
  ['抱着睡和放下睡', '睡眠', 'child', 1407, 198],
  ['给爷爷奶奶的陪伴指南', '早教与陪伴', 'family', 1175, 203],
  ['第一次去公园要带的东西', '户外游戏', 'scene', 866, 95],
  ['手指食物从几个月开始', '辅食', 'gift', 2684, 540],
  ['百天照的服装怎么选', '满月百天', 'clothes', 1930, 322],
]

export function seedStrategies({ collection }: Studio) {
  const kept = collection('strategyCategories')
  for (const [place, [stage, categoryName, motif, parts]] of categories.entries()) {
    const picUrl = picture(motif, categoryName)
    // only the first needs the number: the next ones follow it
    const id = place === 0 ? firstCategoryId : undefined
    const { id: parentId } = kept.insert({ id, categoryName, parentId: stage, sort: place, picUrl })
    for (const [sort, part] of parts.entries()) {
      kept.insert({ ...blankCategory, categoryName: part, parentId, sort })
    }
  }
  for (const [place, [titleName, categoryName, motif, studyNum, favors]] of strategies.toReversed().entries()) {
    const own = kept.where({ categoryName })[0]!
    const above = kept.find(own.parentId)
    collection('strategyArticles').insert({
      titleName,
      categoryId: above?.parentId ?? own.parentId,
      categoryId1: above?.id ?? own.id,
      categoryId2: above ? own.id : '',
      picUrl: picture(motif, titleName),
      content: articleText(motif, titleName, [
        `关于“${titleName}”，我们请教了儿科护士和三位妈妈。`,
        '先看宝宝的状态，再看日历上的天数。每个孩子的节奏不同，早几天晚几天都正常。',
        '如果拿不准，请以医生的意见为准。',
      ]),
      createTime: minutesAgo((strategies.length - place) * 2880 + 35),
      studyNum,
      favors,
    })
  }
}

const goneCategory = refuse('该分类不存在或已删除')
const goneStrategy = refuse('该文章不存在或已删除')
const isFirst = ({ parentId }: Pick<StrategyCategory, 'parentId'>) => parentId in strategyStages

/** First-level categories are on level 2, below their stage. */
const categoryRow = (category: Readonly<StrategyCategory>) => ({ ...category, level: isFirst(category) ? 2 : 3 })

/** What speaks against a category in this place. */
function obstacleOf({ collection }: Studio, form: typeof blankCategory, id?: unknown) {
  if (!form.categoryName) return '请输入名称'
  if (isFirst(form)) return undefined
  const above = collection('strategyCategories').find(form.parentId)
  if (!above || !isFirst(above) || above.id === Number(id)) return '请选择上级菜单'
  const hasParts = collection('strategyCategories').where({ parentId: Number(id) }).length > 0
  return id && hasParts ? '该分类下还有二级目录，不能移到其他分类下' : undefined
}

function saveCategory({ collection, body }: Call) {
  const form = saveForm(body, blankCategory)
  const obstacle = obstacleOf({ collection }, form, body.id)
  if (obstacle) return refuse(obstacle)
  if (body.id) return collection('strategyCategories').patch(body.id, form) ? ok() : goneCategory
  collection('strategyCategories').insert(form)
  return ok()
}

/** Store managers read the articles, the operator writes them. */
const written = (work: (call: Call) => ReturnType<typeof ok>) => (call: Call) =>
  isOperator(call) ? work(call) : notAllowed()

const saveStrategy = written(({ collection, body }) => {
  const form = saveForm(body, blankStrategy)
  if (!form.titleName) return refuse('请输入标题')
  const articles = collection('strategyArticles')
  if (body.id) return articles.patch(body.id, form) ? ok() : goneStrategy
  articles.insert({ ...form, createTime: momentText(), studyNum: 0, favors: 0 })
  return ok()
})

export const strategyEndpoints = [
  route('post', 'quenby/raidersCategory/find', [categoryPage, strategyPage], ({ collection, body }) => {
    const all = collection('strategyCategories')
    const firsts = all.where({ parentId: Number(body.parentId) })
    const found = firsts.flatMap((first) => [first, ...all.where({ parentId: first.id })])
    return ok(found.toSorted((one, other) => one.sort - other.sort).map(categoryRow))
  }),
  route('get', 'quenby/raidersCategory/findById/:id', categoryPage, ({ collection, params }) => {
    const category = collection('strategyCategories').find(params.id)
    if (!category) return goneCategory
    const { parentId } = category
    const parentName = strategyStages[parentId] ?? collection('strategyCategories').find(parentId)?.categoryName
    return ok({ ...categoryRow(category), parentName })
  }),
  route('post', 'quenby/raidersCategory/add', categoryPage, saveCategory),
  route('post', 'quenby/raidersCategory/edit', categoryPage, saveCategory),
  route('delete', 'quenby/raidersCategory/delete/:id', categoryPage, ({ collection, params }) => {
    const id = Number(params.id)
    if (!collection('strategyCategories').find(id)) return goneCategory
    if (collection('strategyCategories').where({ parentId: id }).length) return refuse('请先删除该分类下的二级目录')
    const articles = collection('strategyArticles')
    if (articles.where({ categoryId1: id }).length || articles.where({ categoryId2: id }).length) {
      return refuse('该分类下还有文章，不能删除')
    }
    collection('strategyCategories').remove(id)
    return ok(null, '删除成功')
  }),

  route('post', 'quenby/raidersArticle/find', strategyPage, ({ collection, body }) => {
    const conditions = { titleName: true, categoryId: true, categoryId1: true, categoryId2: true } as const
    return ok(pageOf(filterRows(collection('strategyArticles').all().toReversed(), body, conditions), body, 'list'))
  }),
  route('get', 'quenby/raidersArticle/findById/:id', strategyPage, (call) => {
    if (!isLeader(call, call.clerk)) return notAllowed()
    const article = call.collection('strategyArticles').find(call.params.id)
    return article ? ok(article) : goneStrategy
  }),
  route('post', 'quenby/raidersArticle/add', strategyPage, saveStrategy),
  route('post', 'quenby/raidersArticle/edit', strategyPage, saveStrategy),
  route(
    'delete',
    'quenby/raidersArticle/delete/:id',
    strategyPage,
    written(({ collection, params }) => {
      if (!collection('strategyArticles').find(params.id)) return goneStrategy
      collection('strategyArticles').remove(params.id)
      return ok(null, '删除成功')
    }),
  ),
]
