import type { FlowCategory } from '../../src/common/reports/categories'
import { moneyKinds, type MoneyKind, type MoneyLine } from '../figures/money'
import { ok, route } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'

/** A subject that other income or an expense is booked under, in a tree of three levels. */
export interface Subject {
  id: number
  /** 0: every store has it. */
  storeId: number
  parentId: number
  categoryName: string
}

declare module '../kernel/records' {
  interface RecordKinds {
    flowCategories: Subject
  }
}

/** The roots of what is entered by hand stay, and pages know them by their ids. */
export const subjectRoots = { income: 12, expense: 13 }

/** What orders, cards and deposits bring is filed by its kind. Pages know two of the roots by their ids. */
const orderRoots: { id: number; categoryName: string; kinds: MoneyKind[] }[] = [
  { id: 1, categoryName: '订单收款', kinds: ['whole', 'earnest', 'rest'] },
  { id: 805, categoryName: '加挑收款', kinds: ['addOn'] },
  { id: 9000, categoryName: '服务收款', kinds: ['service'] },
  {
    id: 2,
    categoryName: '会员卡',
    kinds: ['earlyRecharge', 'addOnRecharge', 'cardPayment', 'cardReturn', 'cardRefund'],
  },
  { id: 3, categoryName: '预约押金', kinds: ['deposit', 'depositUsed', 'depositBack'] },
  { id: 4, categoryName: '订单退款', kinds: ['earlyRefund', 'serviceRefund', 'addOnRefund'] },
]
/** Apart from the subjects' ids. */
const firstKindId = 9001
const kindIds = new Map(Object.keys(moneyKinds).map((kind, place) => [kind as MoneyKind, firstKindId + place]))

const orderTree: FlowCategory[] = orderRoots.map(({ id, categoryName, kinds }) => ({
  id,
  categoryName,
  innerCategorys: kinds.map((kind) => ({ id: kindIds.get(kind)!, categoryName: moneyKinds[kind].text })),
}))
const pathOfKind = new Map(
  orderRoots.flatMap(({ id, categoryName, kinds }) =>
    kinds.map((kind) => [
      kind,
      {
        categoryId: id,
        categoryName,
        categoryId2: kindIds.get(kind)!,
        categoryName2: moneyKinds[kind].text,
        categoryId3: 0,
        categoryName3: '',
      },
    ]),
  ),
)

/** The three levels that a line is filed under. */
export const categoriesOf = ({ kind, flow }: MoneyLine) => pathOfKind.get(kind) ?? flow

/** The subjects below one, as a store has them. */
export const subjectsBelow = ({ collection }: Studio, parentId: number, storeId: number): FlowCategory[] =>
  collection('flowCategories')
    .where({ parentId })
    .filter((subject) => [0, storeId].includes(subject.storeId))
    .map(({ id, categoryName }) => ({
      id,
      categoryName,
      innerCategorys: subjectsBelow({ collection }, id, storeId),
    }))

export const categoryEndpoints = [
  route('post', 'sorvane/guest/payment/getAllCategorys', 'everybody', (call) =>
    ok([...orderTree, ...subjectsBelow(call, 0, call.store.id)]),
  ),
]

const demoSubjects: [root: number, name: string, below: string[]][] = [
  [subjectRoots.income, '租赁收入', ['礼服租赁', '场地租赁']],
  [subjectRoots.income, '零售收入', []],
  [subjectRoots.expense, '办公支出', ['办公用品', '水电费']],
  [subjectRoots.expense, '采购支出', ['道具', '服装']],
]

export function seedCategories({ collection }: Studio) {
  const subjects = collection('flowCategories')
  subjects.insert({ id: subjectRoots.income, storeId: 0, parentId: 0, categoryName: '其他收入' })
  subjects.insert({ id: subjectRoots.expense, storeId: 0, parentId: 0, categoryName: '其他支出' })
  for (const { id: storeId } of collection('stores').all()) {
    for (const [root, categoryName, below] of demoSubjects) {
      const { id } = subjects.insert({ storeId, parentId: root, categoryName })
      for (const name of below) subjects.insert({ storeId, parentId: id, categoryName: name })
    }
  }
}
