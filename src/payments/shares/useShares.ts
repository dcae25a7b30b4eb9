import { reactive, ref, type Ref } from 'vue'
import { signedInUser } from '@/common/session'
import { toast } from '@/core/feedback'
import { ratioOf, rounded, shareOf, type Amount } from '../money'
import { sentShares } from './sentShares'
import { resultOf, shareOrigins, type Earner, type ShareGroup, type ShareRow } from './share'
import { problemOf, type ShareAction, type ShareRules } from './shareRules'

/** Who earns from an amount: from the flow's unless one is given. */
export type EarnerGroup<Line = unknown> = Pick<ShareGroup<Line>, 'name' | 'line'> & {
  amount?: Amount
  earners: Earner[]
}

/** 平均分配 is half for each, however many they are. */
const ratios = { full: 100, half: 50, zero: 0 }

/**
 * Who earns how much from a flow. `<SharesField>` shows it and opens the editor. Nothing makes ratios add up to 100.
 *
 *     shares.set([{ earners }], form.received)
 *     save({ ...form, achievements: shares.sent(), remark: shares.remarkWith(form.remark) })
 */
export function useShares<Line = unknown>(rules: ShareRules) {
  const groups = ref([]) as Ref<ShareGroup<Line>[]>
  /** Only the last one is kept. */
  const note = ref<{ action: ShareAction; text: string }>()
  let lastKey = 0

  const roundedIf = (step: ShareRules['roundsOff'][number], value: Amount) =>
    rules.roundsOff.includes(step) ? rounded(value) : value
  const startingOrigin = rules.startsAsPaid ? shareOrigins.byService : shareOrigins.automatic
  const rowOf = (earner: Earner, amount: Amount): ShareRow => ({
    ...earner,
    key: ++lastKey,
    achievementType: earner.achievementType ?? startingOrigin,
    result: roundedIf('rows', resultOf(earner, amount)),
  })

  const isAsPaid = ({ achievementType }: ShareRow) =>
    Boolean(rules.startsAsPaid) && achievementType === shareOrigins.byService

  function did(action: ShareAction, row?: ShareRow) {
    // who changes one share of a refund has decided on all
    if (rules.startsAsPaid)
      for (const one of groups.value.flatMap(({ rows }) => rows)) one.achievementType = shareOrigins.byHand
    if (row && !rules.keepsOrigin?.includes(action)) row.achievementType = shareOrigins.byHand
    const text = rules.notes?.[action]?.replace('{name}', () => row?.clerkName ?? '')
    if (text) note.value = { action, text: signedInUser().clerkName + text }
    else note.value ??= { action, text: '' }
  }

  function isTwice({ rows }: ShareGroup, row: ShareRow, clerkId: number) {
    const place = rows.indexOf(row)
    const isNextTo = rules.twice?.among === 'neighbours'
    const others = isNextTo ? rows.slice(Math.max(0, place - 1), place + 2) : rows
    // one person may well hold two posts, but not where they stand side by side
    const isOtherPost = ({ clerkType }: ShareRow) =>
      !isNextTo && clerkType && row.clerkType && clerkType !== row.clerkType
    return others.some((other) => other !== row && Number(other.clerkId) === clerkId && !isOtherPost(other))
  }

  return reactive({
    groups,
    /** Somebody has changed them since they were set. */
    isEdited: () => note.value !== undefined,
    label: rules.label ?? '业绩人',
    emptyText: rules.startsAsPaid ? '未指定' : '未分配',
    isAsPaid,
    /** Replaces all shares, and forgets what was done to the former ones. */
    set(given: EarnerGroup<Line>[], flowAmount: Amount = 0) {
      note.value = undefined
      groups.value = given.map(({ earners, amount = flowAmount, ...group }) => ({
        ...group,
        amount,
        rows: earners.map((earner) => rowOf(earner, amount)),
      }))
    },
    /** The flow's amount has changed; the ratios stay. Several lines each keep their own amount. */
    follow(amount: Amount) {
      const [group, further] = groups.value
      if (!group || further) return
      group.amount = amount
      for (const row of group.rows) row.result = rounded(shareOf(amount, row.percentage))
    },
    add(group: ShareGroup) {
      const start = rules.added?.(group.rows.length) ?? { percentage: 100 }
      group.rows.push(rowOf({ clerkName: '', achievementType: shareOrigins.byHand, ...start }, group.amount))
      did('add')
    },
    remove(group: ShareGroup, row: ShareRow) {
      group.rows = group.rows.filter((other) => other !== row)
      did('remove')
    },
    choose(group: ShareGroup, row: ShareRow, person?: { clerkId: number; clerkName: string }) {
      const isRefused = person && rules.twice && isTwice(group, row, person.clerkId)
      if (isRefused) toast.warning(rules.twice!.text)
      const { clerkId, clerkName } = (!isRefused && person) || { clerkId: undefined, clerkName: '' }
      if (clerkId === row.clerkId) return
      Object.assign(row, { clerkId, clerkName, departmentId: undefined })
      did('person', row)
    },
    typeRatio({ amount }: ShareGroup, row: ShareRow, percentage: Amount) {
      Object.assign(row, { percentage, result: roundedIf('typedRatio', shareOf(amount, percentage)) })
      did('ratio', row)
    },
    typeAmount({ amount }: ShareGroup, row: ShareRow, result: Amount) {
      Object.assign(row, { result, percentage: roundedIf('typedAmount', ratioOf(result, amount)) })
      did('amount', row)
    },
    giveAll({ amount, rows }: ShareGroup, action: keyof typeof ratios) {
      const percentage = ratios[action]
      const share = { percentage, result: shareOf(amount, percentage) }
      const origin = rules.keepsOrigin?.includes(action) ? {} : { achievementType: shareOrigins.byHand }
      for (const row of rows) Object.assign(row, share, origin)
      did(action)
    },
    /** The editor opens. Returns what brings the shares back to how they are now. */
    open() {
      const before = groups.value.map((group) => ({ group, rows: group.rows.map((row) => ({ ...row })) }))
      const noteBefore = note.value
      for (const group of groups.value)
        if (!group.rows.length) group.rows = (rules.opensWith?.() ?? []).map((earner) => rowOf(earner, group.amount))
      return () => {
        for (const { group, rows } of before) group.rows = rows
        note.value = noteBefore
      }
    },
    problem: () => problemOf(groups.value, rules),
    /** The `achievements` of the flow, or of one of its lines. */
    sent: (group: ShareGroup | undefined = groups.value[0]) =>
      group && !group.rows.some(isAsPaid) ? sentShares(group, rules.sent) : [],
    remarkWith(typed: string) {
      if (!typed || !note.value) return typed || (note.value?.text ?? '')
      return rules.alwaysNoted?.includes(note.value.action) ? `${typed}；${note.value.text}` : typed
    },
  })
}

export type Shares = Omit<ReturnType<typeof useShares<unknown>>, 'set'>
