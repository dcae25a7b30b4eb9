import { signedInUser } from '@/common/session'
import { earningsText, resultInCents, staffPath } from './sentShares'
import { shareOrigins } from './share'
import { allButTyping, type ShareRules } from './shareRules'

const addedAndRemoved = { add: '添加了业绩人', remove: '删除了业绩人' }
const typed = { ratio: '修改了{name}业绩分配比例', amount: '修改了{name}业绩分配金额' }
const nobodyTwice = { text: '业绩人不能重复!', among: 'all' } as const

/** What is paid for the package: whoever holds a post of the store's setting earns, or else the order's staff. */
const early: ShareRules = {
  split: { setting: 'early', by: 'posts', withoutSecondTaker: 'mainTakers' },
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
}

/** What is paid for the selection: whoever holds a post of the store's setting earns, or else the seller of the add-on. */
const late: ShareRules = {
  split: { setting: 'late', by: 'posts' },
  notes: { ...addedAndRemoved, ...typed, full: '操作了100%满额分配', zero: '清空了业绩分配' },
  roundsOff: ['rows', 'typedAmount'],
  // the main person is counted from 0 here
  sent: (row, place) => ({ result: resultInCents(row), isMaster: place, echolist: staffPath(row) }),
}

/** What is paid for a service order as a whole: the posts of the setting for packages earn, or else who took the order. */
const service: ShareRules = {
  split: { setting: 'early', by: 'posts', withoutSecondTaker: 'mainTakers', onlyAtWork: true },
  roundsOff: ['rows', 'typedAmount'],
  keepsOrigin: allButTyping,
  sent: (row) => ({ result: resultInCents(row), isMaster: row.isMaster, echolist: staffPath(row) }),
}

/** Whoever opens a card earns at the store's rates. */
const cardOpening: ShareRules = {
  split: { setting: 'cardOpening', by: 'rates' },
  roundsOff: ['typedAmount'],
  hasLimits: true,
  twice: { text: '不能出现相同业绩人！', among: 'all' },
  sent: (_, place, { length }) => ({ isMaster: place ? 0 : 1, sort: length + 1 }),
}

/** Other incomes: the payee earns. */
const otherIncome: ShareRules = {
  split: { setting: 'otherIncome', by: 'mainRate' },
  roundsOff: ['rows'],
  sent: (row) => ({ result: resultInCents(row), isMaster: row.isMaster }),
}

/** What was booked, when salaries are checked: only who changes a part of it, and not whose it is, has set it by hand. */
const corrected: ShareRules = {
  roundsOff: ['rows', 'typedRatio', 'typedAmount'],
  keepsOrigin: ['person'],
  hasLimits: true,
  sent: (row, _, rows) => ({
    result: resultInCents(row),
    achievementInfo: earningsText(rows, resultInCents),
    isMaster: row.isMaster,
    echolist: staffPath(row),
  }),
}

/** Money that goes back is taken from those who earned on it, until somebody decides: they begin with themselves. */
const goesBack: Partial<ShareRules> = {
  startsAsPaid: true,
  opensWith() {
    const { clerkId, clerkName } = signedInUser()
    return [{ clerkId, clerkName, percentage: 100, achievementType: shareOrigins.byHand }]
  },
}

/**
 * How shares work, by the kind of money: who earns before anybody has chosen, who may stand there twice, what is rounded. The
 * services took the kinds in one after the other and each reads them in its own way: what goes out and what a change writes
 * into the remark is theirs.
 */
export const moneyKinds = {
  early,
  /** From the list of orders their staff share it by two rates, and nobody can stand for two posts. */
  earlyAmongStaff: { ...early, split: { setting: 'early', by: 'rates' }, twice: nobodyTwice },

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

  late,
  /** No post of the selection has a part in a shooting that is sold late. */
  lateShooting: { ...late, split: undefined },
  /** From the list of orders the seller earns, whatever the setting. */
  lateBySeller: { ...late, split: undefined, twice: nobodyTwice },

  service,
  /** Products have a setting of their own, by which everybody gets the whole while there is no second taker. */
  serviceProducts: {
    ...service,
    split: { setting: 'service', by: 'posts', withoutSecondTaker: 'everybody', onlyAtWork: true },
  },
  /** Nobody earns from what is held for a customer. */
  deposit: { ...service, split: undefined },

  cardOpening,
  /** Recharges know one rate. */
  recharge: { ...cardOpening, split: { setting: 'recharge', by: 'mainRate' } },
  /** At a selection the service wants each place by itself. */
  rechargeAtSelection: {
    ...cardOpening,
    split: { setting: 'recharge', by: 'mainRate' },
    sent: (_, place) => ({ isMaster: place ? 0 : 1 }),
  },
  cardRefund: { ...cardOpening, ...goesBack, split: undefined, sent: undefined },

  orderRefund: {
    ...goesBack,
    notes: typed,
    alwaysNoted: ['ratio', 'amount'],
    roundsOff: ['typedAmount'],
    twice: nobodyTwice,
  },

  otherIncome,
  /** Whoever is added when the rest is paid begins with the whole. */
  restOfIncome: { ...otherIncome, added: () => ({ percentage: 100 }) },
  otherIncomeRefund: {
    ...goesBack,
    notes: { ...typed, full: '操作了100%满额分配', zero: '清空了业绩分配' },
    alwaysNoted: ['ratio', 'amount', 'full', 'zero'],
    roundsOff: ['rows', 'typedAmount'],
  },

  corrected,
  /** Service by service, of which several may share one payment. */
  correctedServices: { ...corrected, hasLimits: false },
} satisfies Record<string, ShareRules>
