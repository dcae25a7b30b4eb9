import { expect, test } from 'vitest'
import {
  cellsOf,
  dialog,
  field,
  choose,
  click,
  optionsOf,
  opens,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio, type Studio } from '@test/screen'
import { salaryScreens } from '../routes'
import { faultOf as faultOfReward, formOf as rewardForm, sentOf as sentReward } from './category-plans/rewardPlan'
import { faultOf as faultOfCommission, formOf as commissionForm, nextItem } from './commission-plans/commissionPlan'
import type { Condition } from './commission-plans/commissionPlans.api'
import { chosenOf, conditionsOf } from './commission-plans/conditions'

/** What plans can compare and pay for. */
const figures = 'salary/getSalaryFigures data(*)'

async function open(tab: string) {
  const screen = await openScreen(salaryScreens, { route: '/salaryPlan' })
  await press(tab)
  return screen
}
/** A row of the dialog, by its label. */
const line = (label: string) =>
  [...dialog()!.querySelectorAll('.el-form-item')].find((item) => item.textContent!.trim().startsWith(label))!

test('a base salary in steps: all compare the same, and none is added twice when the answer gets lost', async () => {
  openStudio({ beyond: [figures], keepsKeys: true })
  const { records, sent, loseAnswer } = await open('基本薪资')
  await press('添加基本薪资设置')
  await press('确定')
  expect(toasts().at(-1)).toBe('请选择角色')
  await choose('角色', '摄影师', dialog())
  await press('阶梯底薪', dialog()!)
  await press('添加阶梯')
  expect(toasts().at(-1)).toBe('请先完善上一条阶梯，再添加新的阶梯')

  await choose('比较项目', '个人业绩', line('阶梯 1'))
  await type('比较值', '1,000元', line('阶梯 1'))
  await type('阶梯1基本薪资', '4000', line('阶梯 1'))
  await press('添加阶梯')
  expect(field('比较项目', line('阶梯 2')).disabled).toBe(true)
  await type('比较值', '5000', line('阶梯 2'))
  await type('阶梯2基本薪资', '5000', line('阶梯 2'))
  await press('确定')
  expect(toasts().at(-1)).toBe('统计方式不能为空')
  await choose('比较项目', '个人业绩占比', line('阶梯 1'))
  expect(line('阶梯 2').textContent).toContain('%')
  await choose('比较项目', '接单数', line('阶梯 1'))

  loseAnswer('saveBaseSalaryPlan')
  await press('确定')
  expect(dialog()).toBeUndefined()
  expect(sent('saveBaseSalaryPlan').at(-1)).toMatchObject({
    baseSalaryPlans: [
      { stepName: '接单数', symbol: 1, compareValue: '1000', baseSalary: '4000' },
      { stepName: '接单数', symbol: 1, compareValue: '5000', baseSalary: '5000' },
    ],
  })
  expect(records.collection('baseSalaries').where({ storeId: 1, roleId: 5, salaryType: 1 })).toHaveLength(1)
})

test('categories: the kind itself is none, a saved one is followed by its neighbour', async () => {
  const { records, sent } = await open('计件提成')
  await press('类别设置')
  await opens('上级类别')
  const node = (text: string) =>
    [...dialog()!.querySelectorAll<HTMLElement>('.el-tree-node__content')].find(
      ({ textContent }) => textContent!.trim() === text,
    )
  const add = async (name: string) => {
    await type('类别名称', name, dialog())
    await choose('提成类型', '阶梯提成', dialog())
    await press('确定', dialog())
  }
  await press('确定', dialog())
  expect(toasts().at(-1)).toBe('请输入类别名称')
  await click(node('计件提成'))
  await add('看版计件')
  const [top] = sent('saveSalaryPlanCategory')
  expect(top).toEqual({ categoryName: '看版计件', classification: '计件提成', salaryType: 1, status: 1, type: 2 })

  await click(node('看版计件'))
  await press('新增', dialog())
  await add('精修看版')
  await add('设计看版')
  const named = (categoryName: string) => records.collection('salaryCategories').where({ storeId: 1, categoryName })[0]!
  expect(named('设计看版')).toMatchObject({ parentId: named('看版计件').id, salaryType: 1 })

  await press('删除', dialog())
  expect(toasts().at(-1)).toBe('请选择一个要删除的类别')
  await click(node('看版计件'))
  await press('删除', dialog())
  expect(document.querySelector('.el-message-box')!.textContent).toContain(
    '“看版计件”下还有 2 个子类别。您确认删除吗？',
  )
  await pressInBox('取消')
  expect(sent('deleteSalaryPlanCategory')).toEqual([])

  await press('编辑', dialog())
  await press('不可用', dialog())
  await click(node('计件提成'))
  expect(dialog()!.querySelector<HTMLInputElement>('[type=checkbox]')!.checked).toBe(false)
  await press('取消', dialog())
  expect(rowOf('设计看版').textContent).toContain('未设置')
})

test('steps follow each other; a cancelled edit changes nothing, and a plan in use stays', async () => {
  const { records, sent } = await open('业绩提成')
  const edit = () => press('编辑', rowOf('接单提成'))
  await edit()
  await type('阶梯1止', '20000')
  expect(field('阶梯2起').value).toBe('20001')
  await press('添加阶梯')
  await press('确定')
  expect(toasts().at(-1)).toBe('阶梯有数据为空，请完善以后再进行保存')
  await type('阶梯3止', '90000')
  await type('阶梯3提成', '5')
  await press('删除阶梯 2')
  expect(field('阶梯2起').value).toBe('20001')
  // money that two steps count, or none, would be paid wrongly by a service that takes them
  for (const [from, fault] of [
    ['19999', '阶梯2与上一条阶梯重叠'],
    ['95000', '阶梯2的起始值不能大于结束值'],
  ] as const) {
    await type('阶梯2起', from)
    await press('确定')
    expect(toasts().at(-1)).toBe(fault)
  }
  expect(sent('saveAchievementPlan')).toEqual([])
  await press('取消')
  await pressInBox('确定')
  await edit()
  expect([field('阶梯1止').value, field('阶梯2止').value]).toEqual(['10000', '50000'])
  await type('阶梯2提成', '12.345')
  await press('确定')
  expect(sent('saveAchievementPlan')).toHaveLength(1)
  expect(rowOf('接单提成').textContent).toContain('12.34%')

  records.collection('salaryCategories').removeWhere({ categoryName: '充值提成' })
  await press('编辑', rowOf('充值提成'))
  expect(toasts().at(-1)).toBe('该内容不存在或已删除')
  expect(dialog()).toBeUndefined()

  await press('删除', rowOf('接单提成'))
  expect(toasts().at(-1)).toContain('正在使用“接单提成”的方案')
  expect(sent('deleteAchievementPlanById')).toEqual([])
  await press('删除', rowOf('外景技术提成'))
  await pressInBox('确定')
  expect(rowOf('外景技术提成').textContent).toContain('未设置')
  expect(records.collection('salaryCategories').where({ categoryName: '外景技术提成' })).toHaveLength(1)
})

test('a new rate leaves what lies above the steps as it is, and steps that share a bound', async () => {
  const { answer } = openStudio()
  const salaryPlans = [
    { id: 1, fromAmount: 0, endAmount: 10_000, rate: 2 },
    { id: 2, fromAmount: 10_000, endAmount: 50_000, rate: 3 },
  ]
  const plan = { id: 1, categoryId: 1, categoryName: '接单提成', salaryType: 1, isOverHigh: '1', salaryPlans }
  answer('getAchievementPlans', { code: 1, data: { content: [plan], totalElements: 1 } })
  const { sent } = await open('业绩提成')
  await press('编辑', rowOf('接单提成'))
  await type('阶梯2提成', '4')
  await press('确定')
  expect(sent('saveAchievementPlan')).toMatchObject([
    { isOverHigh: 1, salaryPlans: [salaryPlans[0], { ...salaryPlans[1], rate: '4' }] },
  ])
})

test('what a reward lacks', () => {
  const standard = { stepId: 201, symbol: 2, compareValue: 100 }
  const plan = { id: '' as const, categoryId: 1, categoryName: '', salaryType: 0 }
  const fixed = (fields: object) => rewardForm({ ...plan, ...fields })
  const inSteps = (salaryPlans: object[], salaryLimit?: object) =>
    rewardForm({ ...plan, salaryType: 1, salaryPlans, salaryLimit } as never)
  const cases: [ReturnType<typeof rewardForm>, string | undefined][] = [
    [fixed({}), '请先完善奖励标准'],
    [fixed(standard), '奖励金额奖励提点须有一项为必填项'],
    [fixed({ ...standard, rewardSalary: 300, rewardRate: 0 }), undefined],
    [fixed({ ...standard, rewardSalary: 300, salaryLimit: { stepId2: 201, symbol: 2 } }), '请完善提点条件'],
    [fixed({ ...standard, rewardSalary: 300, salaryLimit: { compareValue: 5 } }), '请完善提点条件'],
    [
      fixed({ ...standard, rewardRate: 1, salaryLimit: { countType: 1 } }),
      '奖励提点不为空时，统计项目以及统计方式不能为空',
    ],
    [inSteps([{ ...standard, rewardSalary: 1 }, { symbol: 2 }]), '阶梯2有数据为空，请完善以后再进行保存'],
    [inSteps([standard]), '阶梯1中奖励金额奖励提点须有一项为必填项'],
    [
      inSteps(
        [
          { ...standard, rewardSalary: 1 },
          { ...standard, rewardRate: 1 },
        ],
        { stepId: 1 },
      ),
      '阶梯2奖励提点不为空，统计项目以及统计方式不能为空',
    ],
  ]
  for (const [form, fault] of cases) expect(faultOfReward(form)).toBe(fault)
  const stored = { ...standard, rewardSalary: 300, ownField: 'x', salaryLimit: { ownField: 'y' } }
  expect(sentReward(fixed(stored))).toMatchObject(stored)
})

test('what a commission plan lacks, and its conditions by kind and value', () => {
  const piece = { ...nextItem(), stepId: 103, type: 2, pieceId: 1 }
  const money = { ...nextItem(), stepId: 1, achievementId: 1 }
  const plan = { id: '' as const, roleId: 4, planName: '门市', salaryPlanItems: [piece] }
  const cases: [object, string | undefined][] = [
    [{ roleId: '' }, '角色分类不能为空，请选择一个角色'],
    [{ planName: '' }, '方案名称不能为空，请输入方案名称'],
    [{}, undefined],
    [{ salaryPlanItems: [piece, money] }, '统计方式不能为空，请选择一条统计方式'],
    [{ salaryPlanItems: [piece, { ...piece, pieceId: '' }] }, '业绩方案2有数据为空，请完善以后再进行保存'],
  ]
  for (const [fields, fault] of cases) expect(faultOfCommission(commissionForm({ ...plan, ...fields }))).toBe(fault)

  const condition = (kind: number, status: number): Condition => ({ type: kind, status, label: 'a', name: 'a' })
  const before = [condition(2, 7), condition(1, 0), condition(3, 7)]
  const chosen = chosenOf(before)
  expect(chosen).toEqual({ 1: [0], 2: ['7'], 3: [7], 4: [] })
  const offered = { 4: [{ value: 9, label: '门市' }] }
  expect(conditionsOf({ ...chosen, 1: [], 4: [9] }, before, offered)).toEqual([
    condition(2, 7),
    condition(3, 7),
    { type: 4, status: 9, label: '门市', name: '门市' },
  ])
})

test('a commission plan by the piece, with conditions of its second item, is given to one of the role', async () => {
  openStudio({ beyond: [figures, 'salary/saveCommissionPlan'] })
  const { sent, records } = await open('业绩提成方案')
  await press('添加业绩提成方案')
  await choose('角色', '初修师', dialog())
  await type('方案名称', '初修计件', dialog())
  expect(line('统计方式')).toBeDefined()
  const item = async (number: number, counted: string, plan: string) => {
    await choose(`统计项目${number}`, counted)
    await choose(`提成方案${number}`, plan)
  }
  await item(1, '初修师（张）', '修图计件')
  expect(line('统计方式')).toBeUndefined()
  await press('添加业绩方案')
  await item(2, '精修师（张）', '修图计件')
  await press('选择附加条件2')
  await opens('客户渠道')
  await press('选片OK')
  await press('门市')
  await press('确定')
  expect(line('业绩方案 2').textContent).toContain('选片OK')
  expect(line('业绩方案 1').textContent).not.toContain('选片OK')
  await press('确定')
  expect(sent('saveCommissionPlan')[0]).toMatchObject({
    salaryPlanItems: [
      {},
      {
        salaryPlanAttaches: [
          { type: 1, status: 2, index: 1 },
          { type: 4, status: 9 },
        ],
      },
    ],
  })
  expect(rowOf('初修计件').textContent).toContain('初修师（张）：修图计件')

  // the service keeps what a save leaves out
  await press('编辑', rowOf('初修计件'))
  await press('删除业绩方案 2')
  await press('确定')
  expect(sent('deleteCommissionPlanItemById')).toHaveLength(1)
  expect(rowOf('初修计件').textContent).not.toContain('精修师')

  await press('员工薪资方案')
  await click(document.querySelectorAll('.el-pager li')[1])
  await press('编辑', rowOf('曹思齐'))
  expect(await optionsOf('业绩提成方案', dialog())).toEqual(['初修计件'])
  await choose('业绩提成方案', '初修计件', dialog())
  await press('确定')
  const { id } = records.collection('clerks').where({ name: '曹思齐' })[0]!
  expect(records.collection('staffPlans').where({ clerkId: id })).toMatchObject([{ commissionId: expect.any(Number) }])
  expect(rowOf('曹思齐').textContent).toContain('初修计件')
})

test('a plan may lose its last item of money', async () => {
  openStudio({ beyond: ['salary/saveCommissionPlan'] })
  const { records } = await open('业绩提成方案')
  await press('编辑', rowOf('门市提成'))
  await choose('统计项目1', '精修师（张）')
  await choose('提成方案1', '修图计件')
  await press('删除业绩方案 2')
  await press('确定')
  expect(toasts().at(-1)).toBe('保存成功')
  const [plan] = records.collection('commissionPlans').where({ planName: '门市提成' })
  expect(plan!.items).toHaveLength(1)
})

test('a service without a list of figures offers those that plans have already', async () => {
  const { sent } = await open('业绩提成方案')
  await press('添加业绩提成方案')
  expect(await optionsOf('统计项目1', dialog())).toEqual(expect.arrayContaining(['订单前期', '充值收入']))
  await press('取消')
  await press('基本薪资')
  await press('添加基本薪资设置')
  await press('阶梯底薪', dialog()!)
  await choose('比较项目', '个人业绩', dialog())
  await choose('角色', '摄影师', dialog())
  await choose('统计方式', '实收', dialog())
  await type('比较值', '5000', dialog())
  await type('阶梯1基本薪资', '4000', dialog())
  expect(toasts()).toEqual([])
  await press('确定')
  expect(sent('saveBaseSalaryPlan')[0]).toMatchObject({ baseSalaryPlans: [{ type: 1 }] })
})

test('a store without commission plans begins with what its rewards name', async () => {
  const { answer } = openStudio()
  answer('getCommissionPlans', { code: 1, data: null })
  const salaryLimit = { stepId: 7, stepName: '订单后期', stepId2: 8, stepName2: '客单价', stepType: 1 }
  answer('getFullAmountPlans', {
    code: 1,
    data: { content: [{ id: 1, categoryId: 1, salaryLimit }], totalElements: 1 },
  })
  await open('业绩提成方案')
  await press('添加业绩提成方案')
  expect(await optionsOf('统计项目1', dialog())).toEqual(['订单后期'])
})

test('a plan that is gone is told of, also by a service that sends nothing in its place', async () => {
  const { answer, records } = openStudio()
  await open('业绩提成方案')
  answer('getCommissionPlans', { code: 1, data: null })
  await press('编辑', rowOf(records.collection('commissionPlans').where({ storeId: 1 })[0]!.planName))
  expect([toasts().at(-1), dialog()]).toEqual(['该内容不存在或已删除', undefined])
})

test('whose role the service doesn’t tell is offered the plans of the role that they are paid by', async () => {
  openStudio()
  await open('员工薪资方案')
  expect(cellsOf('何嘉树').角色).toBe('摄影师')
  await press('编辑', rowOf('何嘉树'))
  expect(await optionsOf('业绩提成方案', dialog())).toEqual(['摄影师提成'])
})

test('whose role nobody knows is offered the plans of all, each by its role', async () => {
  const { answer } = openStudio()
  answer('getClerkSalaryPlans', { code: 1, data: { content: [{ id: '', clerkId: 4, storeId: 1 }], totalElements: 1 } })
  await open('员工薪资方案')
  await press('编辑', rowOf('未关联'))
  expect(await optionsOf('业绩提成方案', dialog())).toContain('摄影师：摄影师提成')
  expect(await optionsOf('基本薪资', dialog())).toContainEqual(expect.stringMatching(/^摄影师：.*底薪/))
})

test('a plan by which somebody is paid stays, whatever the service would do', async () => {
  const studio = openStudio()
  studio.answer('deleteCommissionPlanById', { code: 1, msg: '删除成功' })
  const { records, sent } = await open('业绩提成方案')
  const plans = records.collection('commissionPlans').where({ storeId: 1 })
  const used = plans.find(({ id }) => records.collection('staffPlans').where({ commissionId: id }).length)!
  // some services write ids as texts
  const staff = [{ clerkId: '4', clerkName: '陈雨桐', commissionId: String(used.id) }]
  studio.answer('getClerkSalaryPlans', { code: 1, data: { content: staff, totalElements: 1 } })
  await press('删除', rowOf(used.planName))
  expect(toasts().at(-1)).toContain('关联了该方案，不能删除')
  expect(sent('deleteCommissionPlanById')).toEqual([])
})

test('no way through its category takes a plan from whoever is paid by it; of any other the user hears once', async () => {
  const studio = openStudio()
  for (const path of ['deleteSalaryPlanCategory', 'saveSalaryPlanCategory']) studio.accept(path)
  await open('业绩提成')
  await press('类别设置')
  await opens('上级类别')
  const node = (text: string) =>
    [...dialog()!.querySelectorAll('.el-tree-node__content')].find(({ textContent }) => textContent!.trim() === text)
  const retype = async (wanted: string) => {
    await choose('提成类型', wanted, dialog())
    await press('确定', dialog())
  }
  await click(node('接单提成'))
  await press('删除', dialog())
  await retype('固定提成')
  expect(toasts().at(-1)).toContain('正在使用“接单提成”的方案')
  await click(node('外景技术提成'))
  await retype('阶梯提成')
  await pressInBox('取消')
  await press('删除', dialog())
  await pressInBox('取消')
  expect(studio.requests.filter(({ path }) => /(save|delete)SalaryPlanCategory/.test(path))).toEqual([])
})

test('whoever may not see who is paid by a plan deletes it all the same', async () => {
  const studio = openStudio()
  for (const path of ['getCommissionPlans', 'getClerkSalaryPlans']) studio.refuse(path, '您没有查看权限')
  studio.answer('deleteAchievementPlanById', { code: 1, msg: '删除成功' })
  const { sent } = await open('业绩提成')
  await press('删除', rowOf('外景技术提成'))
  await pressInBox('确定')
  expect(sent('deleteAchievementPlanById')).toHaveLength(1)
})

test.each<[what: string, tab: string, row: string, mine: () => Promise<void>, theirs: (studio: Studio) => unknown]>([
  [
    '业绩方案',
    '业绩提成方案',
    '门市提成',
    () => choose('提成方案1', '加挑提成'),
    ({ records: { collection } }) => {
      const { id, items } = collection('commissionPlans').where({ planName: '门市提成' })[0]!
      const [{ stepId } = items[0]!] = collection('commissionPlans').where({ planName: '选片师提成' })[0]!.items
      collection('commissionPlans').patch(id, {
        items: items.map((item, place) => (place ? item : { ...item, stepId })),
      })
    },
  ],
  [
    '阶梯',
    '业绩提成',
    '接单提成',
    () => type('阶梯1提成', '6'),
    ({ records: { collection } }) => {
      const { id, salaryPlans } = collection('ratePlans').all()[0]!
      const [first, second] = salaryPlans
      const longer = [
        { ...first!, endAmount: 20_000 },
        { ...second!, fromAmount: 20_001 },
      ]
      collection('ratePlans').patch(id, { salaryPlans: longer })
    },
  ],
  [
    '奖励标准',
    '满额奖励',
    '月度业绩奖',
    () => type('奖励提点2', '9'),
    ({ records: { collection } }) => {
      const { id, base } = collection('rewardPlans').all()[0]!
      collection('rewardPlans').patch(id, { base: { ...base, countType: 2 } })
    },
  ],
  [
    '基本薪资',
    '基本薪资',
    '门市',
    () => type('阶梯1基本薪资', '5000'),
    ({ records: { collection } }) => {
      const { id, baseSalaryPlans } = collection('baseSalaries').where({ salaryType: 1 })[0]!
      collection('baseSalaries').patch(id, {
        baseSalaryPlans: baseSalaryPlans.map((step) => ({ ...step, compareValue: step.compareValue + 5000 })),
      })
    },
  ],
])(
  '%s: what is paid for and how much stay together when two people change it',
  async (what, tab, row, mine, theirs) => {
    const studio = openStudio({ beyond: [figures] })
    const { requests } = await open(tab)
    await press('编辑', rowOf(row))
    await mine()
    theirs(studio)
    await press('确定', dialog())
    expect(document.querySelector('.el-message-box')?.textContent).toContain(`同事也修改了${what}`)
    expect(requests.filter(({ path }) => /salary\/save/.test(path))).toEqual([])
  },
)
