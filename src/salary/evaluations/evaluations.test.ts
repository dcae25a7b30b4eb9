import { expect, test } from 'vitest'
import { storedRights } from '@/core/session'
import {
  cellsOf,
  click,
  choose,
  dialog,
  field,
  flip,
  opens,
  optionsOf,
  press,
  pressInBox,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { settled } from '@test/settled'
import EvaluationPage from './EvaluationPage.vue'
import { loadPosts, loadStages } from './settings/settings.api'

const own = 1
const [good, on] = [1, 1]
const said = () => toasts().at(-1)

async function openView(name: string) {
  const screen = await openScreen(EvaluationPage)
  await press(name)
  return screen
}

test.each([
  [
    { _user_evaluate: 1, user_satisfied: 1, user_evaluate_set: 1 },
    ['评价列表', '员工满意度', '评价设置'],
    'evaluate/list',
  ],
  [{ _user_evaluate: 0, user_satisfied: 1, user_evaluate_set: 1 }, ['员工满意度', '评价设置'], 'itemList'],
  [{ _user_evaluate: 0, user_satisfied: 0, user_evaluate_set: 1 }, ['评价设置'], 'stageList'],
  [{}, ['评价列表'], 'evaluate/list'],
])('with the rights %o it offers %j and opens on the first', async (rights, tabs, path) => {
  const { sent } = openStudio()
  storedRights.set(rights)
  await openScreen(EvaluationPage)
  expect([...document.querySelectorAll('[role=tab]')].map(({ textContent }) => textContent)).toEqual(tabs)
  expect(sent(path)).not.toEqual([])
})

test('evaluations are shown and hidden, one by one and several at once; a refusal changes nothing', async () => {
  const { records, sent, refuse } = await openScreen(EvaluationPage)
  const newest = records
    .collection('evaluations')
    .where({ storeId: own })
    .toSorted((one, other) => other.createTime.localeCompare(one.createTime))[0]!
  const row = () => document.querySelector('.grid-row')!
  const isOn = () => row().querySelector('.el-switch')!.classList.contains('is-checked')

  const allow = refuse('updateEvaluate', '稍后再试')
  await flip(row())
  expect([said(), isOn()]).toEqual(['稍后再试', true])
  allow()
  await flip(row())
  expect([isOn(), records.collection('evaluations').find(newest.id)!.status]).toEqual([false, 0])
  expect(sent('updateEvaluate').at(-1)).toMatchObject({
    id: newest.id,
    tSorvaneEvaluate: { imgUrls: expect.any(Array) },
  })

  await press('批量设置')
  expect(said()).toBe('请先勾选评论')
  await click(row().querySelector('.tick'))
  await press('批量设置')
  await pressInBox('展示')
  expect(records.collection('evaluations').find(newest.id)!.status).toBe(on)

  await press('详情', row())
  const { name1, score1 } = newest.scores[0]!
  const detail = await opens('评价详情')
  expect(detail.textContent).toContain(`评分：${name1} ${score1} | `)
})

test('an evaluation is shown with all that the service tells of it', async () => {
  const { answer } = openStudio()
  const told = { id: 7, stage: 2, status: 1, imgUrls: null, scores: [], userId: 9, comment: '选片师很耐心', phone: '' }
  answer('findEvaluateById', { code: 1, data: told })
  await openScreen(EvaluationPage)
  await press('详情', document.querySelector('.grid-row')!)
  const labels = () => [...dialog()!.querySelectorAll('.el-descriptions__label')].map(({ textContent }) => textContent)
  expect((await opens('评价详情')).textContent).toContain('选片师很耐心')
  expect(labels().slice(-2)).toEqual(['图片', 'comment'])
})

test('a view begins anew when it is chosen, without the conditions of the last visit', async () => {
  const { sent } = await openScreen(EvaluationPage)
  await choose('评价类型', '差评')
  await press('查询')
  expect(sent('evaluate/list').at(-1)).toMatchObject({ type: 3 })
  await press('员工满意度')
  await press('评价列表')
  expect(sent('evaluate/list').at(-1)).toEqual({ storeId: own, pageNumber: 1, pageSize: 10 })
})

test('the evaluations of a package are asked for by its id and its name', async () => {
  const { sent, records } = await openScreen(EvaluationPage)
  const { seryId, seryName } = records
    .collection('evaluations')
    .where({ storeId: own })
    .find((one) => one.seryId)!
  await press('更多条件')
  await click(document.querySelector('.el-cascader'))
  const nodes = () => [...document.querySelectorAll('.el-cascader-node')]
  const leaf = () => nodes().find(({ textContent }) => textContent === seryName)
  for (const type of nodes()) if (!leaf()) await click(type)
  await click(leaf()!.querySelector('input'))
  await press('查询')
  expect(sent('evaluate/list').at(-1)).toMatchObject({ seryId, seryName })
})

test('codes that do not come are told of', async () => {
  const { refuse } = await openScreen(EvaluationPage)
  refuse('getEvaluateQrCode', '小程序未授权')
  await press('评价二维码')
  await opens('评价二维码')
  expect(said()).toBe('小程序未授权')
  expect(dialog()!.textContent).toContain('重新加载')
})

test('the staff and the evaluations of one of them are sorted each on their own, and exported as searched', async () => {
  const { sent, refuse } = await openView('员工满意度')
  refuse(/export/, '没有可导出的数据')
  await choose('评价环节', '选片结束后')
  await press('按评价数排序')
  await press('按评价数排序')
  expect(sent('itemList').at(-1)).toMatchObject({ orderNum: 4, stage: 2 })
  const first = document.querySelector('.grid-row')!
  const name = first.querySelector('td')!.textContent
  await press('导出列表')
  expect(sent('exportItemList')).toEqual([{ ...sent('itemList').at(-1), pageNumber: undefined, pageSize: undefined }])

  await press('查看评价', first)
  await opens(`${name}的评价`)
  await press('按总分排序', dialog()!)
  await press('导出', dialog()!)
  const asked = { orderNum: 1, stage: 2, clerkId: expect.any(Number) }
  expect([sent('findBaClerkId').at(-1), sent('exportfindBaClerkId').at(-1)]).toMatchObject([asked, asked])
  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  expect(sent('itemList').at(-1)).toMatchObject({ orderNum: 4 })
})

test('the scoring rule counts in the figures, and a colleague’s part of it stays', async () => {
  const { records, refuse } = await openView('员工满意度')
  const rules = records.collection('evaluationRules')
  const sum = () => Number(cellsOf('何嘉树').总分)
  const before = sum()
  await press('评分规则')
  await opens('内容加分')
  const others = { gradeStatus: 1, gradeWordNum: 5, gradeWordScore: 2, gradeImgNum: 1, gradeImgScore: 0 }
  const quality = { qualityStatus: 0, qualityScoreOne: 1, qualityScoreTwo: 1, qualityScoreThree: 0 }
  rules.insert({ storeId: own, ...others, ...quality })
  await type('好评加分', '3')
  const allow = refuse('updateItemRule', '稍后再试')
  await press('确定')
  expect(dialog()).toBeDefined()
  allow()
  await press('确定')
  expect(rules.where({ storeId: own })).toMatchObject([{ ...others, ...quality, qualityScoreOne: 3 }])
  expect(sum()).toBeGreaterThan(before)
})

const stageOf = (name: string) =>
  [...document.querySelectorAll('section section')].find(({ textContent }) => textContent!.includes(`【${name}】`))!

test('a new tag is added once, however its field is left and whatever becomes of the answer', async () => {
  openStudio({ keepsKeys: true })
  const { records, sent, loseAnswer, hold } = await openView('评价设置')
  const input = () => field('好评标签', stageOf('选片结束后'))
  async function enter(text: string) {
    input().dispatchEvent(new FocusEvent('focus'))
    input().value = text
    input().dispatchEvent(new Event('input'))
    input().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
    input().dispatchEvent(new FocusEvent('blur'))
    await settled()
  }
  await enter('氛围轻松')
  expect([said(), input().value, sent('addTag')]).toEqual([
    '添加成功',
    '',
    [{ stage: 2, storeId: own, tagName: '氛围轻松', type: good }],
  ])
  const answer = hold('addTag')
  await enter('不用久等')
  await enter('价格实在')
  await answer()
  expect(sent('addTag').slice(1)).toMatchObject([{ tagName: '不用久等' }, { tagName: '价格实在' }])

  loseAnswer('addTag')
  await enter('选得开心')
  await enter('选得开心')
  expect(records.collection('evaluationTags').where({ storeId: own, tagName: '选得开心' })).toHaveLength(1)
  await enter('')
  expect(said()).toBe('标签不能为空')

  // a colleague was first
  records.collection('evaluationTags').insert({ storeId: own, stage: 2, type: good, tagName: '很耐心', status: 0 })
  await enter('很耐心')
  expect(said()).toBe('该标签已存在')
  await expect.poll(() => stageOf('选片结束后').textContent).toContain('很耐心')
})

test('six tags of a kind at most are offered while customers are asked', async () => {
  const studio = openStudio()
  const tags = studio.records.collection('evaluationTags')
  for (let count = 0; count < 7; count++)
    tags.insert({ storeId: own, stage: 4, type: good, tagName: `好${count}`, status: on })
  const { sent } = await openView('评价设置')

  await flip(stageOf('取件结束后'))
  expect([said(), sent('addStage')]).toEqual(['当前环节好评标签最多选择6个', []])
  await press('删除好0')
  expect(said()).toBe('当前评价类型处于选中状态，不可被删除')
  for (const { tagName } of tags.where({ storeId: own, stage: 4, type: good }).slice(6)) {
    await press(tagName, stageOf('取件结束后'))
  }
  const isOn = () => stageOf('取件结束后').querySelector('.el-switch')!.classList.contains('is-checked')
  await flip(stageOf('取件结束后'))
  await pressInBox('取消')
  expect([said(), isOn()]).toEqual(['已取消', false])
  await flip(stageOf('取件结束后'))
  await pressInBox('确定')
  await expect.poll(isOn).toBe(true)
  expect(said()).toBe('已开启当前阶段评价')

  const unused = tags.where({ storeId: own, stage: 4, type: good, status: 0 })[0]!
  await press(unused.tagName, stageOf('取件结束后'))
  expect([said(), tags.find(unused.id)!.status]).toEqual(['当前环节处于已开启状态，最多有6个为选中状态', 0])
  await press(`删除${unused.tagName}`)
  await pressInBox('确定')
  expect(tags.find(unused.id)).toBeUndefined()
})

test('a stage and a post whose state the service doesn’t tell are on', async () => {
  const studio = openStudio()
  const rows = [null, '0', undefined].map((status, stage) => ({ stage, status }))
  studio.answer(/evaluate\/(stageList|tagClerkList)/, { code: 1, data: rows })
  for (const load of [loadStages, () => loadPosts(1)])
    expect(await load()).toMatchObject({ data: [{ status: 1 }, { status: 0 }, { status: 1 }] })
})

test('a post is scored by three indicators, and added once to its stage', async () => {
  const { records, sent } = await openView('评价设置')
  const posts = () => records.collection('tagClerks').where({ storeId: own, stage: 2 })
  expect(stageOf('售前评价').textContent).not.toContain('员工评价设置')
  await press('员工评价设置', stageOf('选片结束后'))

  await type('摄影师指标1', '')
  await flip(field('摄影师指标1').closest('form')!)
  expect([said(), sent('updateTagClerk')]).toEqual(['岗位指标不能为空', []])
  await type('摄影师指标1', '构思')
  await press('确定', field('摄影师指标1').closest('form')!)
  expect(posts().find(({ clerkType }) => clerkType === 1)).toMatchObject({ tagName1: '构思', status: on })
  // what is typed beside the switch goes with it
  await type('摄影师指标1', '创意')
  await flip(field('摄影师指标1').closest('form')!)
  expect(posts().find(({ clerkType }) => clerkType === 1)).toMatchObject({ tagName1: '创意', status: 0 })

  await press('添加岗位')
  const row = () => field('新岗位指标1').closest('form')!
  await flip(row())
  expect(said()).toBe('请完善信息')
  expect(await optionsOf('岗位')).toEqual(['摄影师', '引导师', '化妆师', '摄影师助理', '化妆师助理', '引导师助理'])
  await choose('岗位', '引导师')
  for (const place of [1, 2, 3]) await type(`新岗位指标${place}`, `好${place}`)
  await flip(row())
  await press('确定', row())
  expect(posts().filter(({ clerkType }) => clerkType === 2)).toMatchObject([{ tagName3: '好3', status: on }])
})
