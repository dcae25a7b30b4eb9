import { earningsText, resultInCents, staffPath } from './sentShares'
import { allButTyping, type ShareRules } from './shareRules'

const addedAndRemoved = { add: '添加了业绩人', remove: '删除了业绩人' }
const typed = { ratio: '修改了{name}业绩分配比例', amount: '修改了{name}业绩分配金额' }
const nobodyTwice = { text: '业绩人不能重复!', among: 'all' } as const

/**
 * How shares work, by the kind of money. The services took them in one after the other and each reads them in its own way:
 * what goes out, how it is rounded and what a change writes into the remark is theirs. Who earns before anybody has chosen
 * stands with each kind, as far as it doesn't follow from the money.
 */
export const moneyKinds = {
  /** What is paid for the package: whoever holds a post of the store's setting earns, or else the order's staff in full. */
  early: {
    notes: {
      ...addedAndRemoved,
      person: '修改了业绩人',
      ratio: '修改了{name}的业绩比例',
      amount: '修改了{name}的业绩金额',
      full: '操作了100%满额分配',
      half: '操作了平均分配',
      zero: '操作了清空',
    },
    alwaysNoted: ['ratio', 'amount'],
    roundsOff: ['rows', 'typedRatio', 'typedAmount'],
    hasLimits: true,
    // somebody may hold two posts, but not two that stand side by side
    twice: { ...nobodyTwice, among: 'neighbours' },
    sent: (row, _, { length }) => ({ result: resultInCents(row), isMaster: row.isMaster, sort: length + 1 }),
  },

  /** What is paid for products at the shooting: their seller earns, each product by itself. */
  middle: {
    notes: {
      ...addedAndRemoved,
      ratio: '修改了{name}的业绩比例',
      amount: '修改了{name}的业绩金额',
      full: '操作了100%满额分配',
      half: '操作了50%平均分配',
      zero: '清空了业绩分配',
    },
    label: '销售人',
    roundsOff: ['typedAmount'],
    // the lists tell by it whose share was typed
    keepsOrigin: allButTyping,
    sent: (row, _, rows) => ({ achievementInfo: earningsText(rows, resultInCents), echolist: staffPath(row) }),
  },

  /** What is paid for the selection: the posts of the setting earn, or whoever sold the add-on. */
  late: {
    notes: { ...addedAndRemoved, ...typed, full: '操作了100%满额分配', zero: '清空了业绩分配' },
    roundsOff: ['rows', 'typedAmount'],
    // the main person is counted from 0 here
    sent: (row, place) => ({ result: resultInCents(row), isMaster: place, echolist: staffPath(row) }),
  },

  /** What is paid for services, and deposits on them: whoever took the order earns. */
  service: {
    roundsOff: ['rows', 'typedAmount'],
    keepsOrigin: allButTyping,
    sent: (row) => ({ result: resultInCents(row), isMaster: row.isMaster, echolist: staffPath(row) }),
  },

  /** Member cards: whoever opens one earns at the store's rates; on a recharge nobody does until staff are chosen. */
  card: {
    roundsOff: ['typedAmount'],
    hasLimits: true,
    twice: { text: '不能出现相同业绩人！', among: 'all' },
  },

  /** Money that goes back to an order's customer: the service takes the shares back by itself until somebody decides. */
  orderRefund: {
    notes: typed,
    alwaysNoted: ['ratio', 'amount'],
    roundsOff: ['typedAmount'],
    twice: nobodyTwice,
  },

  /** Other incomes: the payee earns at the main rate. */
  otherIncome: {
    roundsOff: ['rows'],
    sent: (row) => ({ result: resultInCents(row), isMaster: row.isMaster }),
  },

  /** Other incomes that go back. */
  otherIncomeRefund: {
    notes: { ...typed, full: '操作了100%满额分配', zero: '清空了业绩分配' },
    alwaysNoted: ['ratio', 'amount', 'full', 'zero'],
    roundsOff: ['rows', 'typedAmount'],
  },
} satisfies Record<string, ShareRules>

/** From the list of orders, payments are shared among the order's staff, where nobody can stand for two posts. */
export const amongOrderStaff = (rules: ShareRules): ShareRules => ({ ...rules, twice: nobodyTwice })
