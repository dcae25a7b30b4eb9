import { computed, watch } from 'vue'
import { readServerClock, serverNow } from '@/common/serverNow'
import type { PickedPerson } from '@/common/staff'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { omit } from '@/core/helpers/omit'
import { signedInUser } from '@/core/session'
import { rateOf } from '../../shares/defaultEarners'
import { shareOrigins } from '../../shares/share'
import type { ShareRules } from '../../shares/shareRules'
import { loadSplitRates, splitTypes, type SplitRates } from '../../shares/shares.api'
import { useShares } from '../../shares/useShares'
import { usualChargeTypes, type CardSale } from '../card'
import { arrearsOf } from './cardAmounts'

const now = () => formatDate(serverNow(), momentPattern)

/** What opening a card and recharging it both ask for. */
export function blankCharge(sale?: CardSale) {
  const { clerkId, clerkName: name, storeId } = signedInUser()
  return {
    chargeType: sale ? usualChargeTypes.addOn : '',
    totalAmount: '',
    received: '',
    giveAmount: '',
    payMethodId: '',
    payMethod: '',
    createTime: now(),
    remark: '',
    staff: [{ clerkId, name, storeId }] as PickedPerson[],
  }
}
export type ChargeForm = ReturnType<typeof blankCharge>

export const cardShareRules = {
  roundsOff: ['typedAmount'],
  hasLimits: true,
  twice: { text: '不能出现相同业绩人！', among: 'all' },
} satisfies ShareRules

/** The shares of a charge, which follow its staff and amount, and the charge as it is sent. */
export function useCharge(kind: 'cardOpening' | 'recharge', form: () => ChargeForm, sale?: CardSale) {
  const isOpening = kind === 'cardOpening'
  let rates: SplitRates | undefined
  // recharges know one rate only
  const rateAt = (place: number) => rateOf(rates, !isOpening || !place)
  const shares = useShares({
    ...cardShareRules,
    added: (place) => ({ percentage: rateAt(place) }),
    sent: (_, place, { length }) => ({
      isMaster: place ? 0 : 1,
      sort: (sale && !isOpening ? place : length) + 1,
    }),
  })

  function rebuild({ aloneTakesAll = false } = {}) {
    const { staff, received } = form()
    const earners = staff.map(({ clerkId, name }, place) => ({
      clerkId,
      clerkName: name,
      percentage: aloneTakesAll && staff.length === 1 ? 100 : rateAt(place),
    }))
    shares.set([{ earners: received === '' ? [] : earners }], received)
  }
  const isUntouched = computed(() =>
    shares.groups.every(({ rows }) => rows.every(({ achievementType }) => achievementType === shareOrigins.automatic)),
  )
  const refresh = () => (isUntouched.value ? rebuild({ aloneTakesAll: isOpening }) : shares.follow(form().received))

  watch(() => form().received, refresh)
  watch(
    () => form().staff,
    () => rebuild(),
  )
  /** What staff have chosen or typed meanwhile stays. */
  async function loadRates() {
    const result = await loadSplitRates(splitTypes[kind])
    if (result.ok) rates = result.data
    refresh()
    return result.ok
  }
  const ratesLoad = loadRates()
  void readServerClock()

  async function body() {
    if (!(await ratesLoad)) await loadRates()
    const { chargeType, totalAmount, received, giveAmount, payMethodId, payMethod, createTime, remark, staff } = form()
    return {
      ...sale,
      chargeType,
      totalAmount: Number(totalAmount),
      received: Number(received),
      giveAmount: Number(giveAmount),
      arrears: Number(arrearsOf(form())),
      payMethodId,
      payMethod,
      createTime,
      remark,
      achievements: shares.sent().map((share) => omit(share, 'percentage', 'result')),
      memberClerks: staff.map(({ clerkId, name, storeId }, place) => ({
        clerkId,
        clerkName: name,
        storeId: storeId ?? signedInUser().storeId,
        isMaster: place ? '0' : '1',
      })),
    }
  }

  return { shares, body }
}
