import { computed, watch } from 'vue'
import { serverNow, useClockTime } from '@/common/serverNow'
import { signedInUser } from '@/common/session'
import type { PickedPerson } from '@/common/staff'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { omit } from '@/core/helpers/omit'
import { inFull } from '../../shares/defaultEarners'
import { moneyKinds } from '../../shares/moneyKinds'
import { shareOrigins, type Earner } from '../../shares/share'
import { useShares } from '../../shares/useShares'
import { useSplit } from '../../shares/useSplit'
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

/**
 * The shares of a charge, and the charge as it is sent. Whoever opens a card earns on it; on a recharge nobody does until its
 * staff or their shares are chosen.
 */
export function useCharge(kind: 'cardOpening' | 'recharge', form: () => ChargeForm, sale?: CardSale) {
  const isOpening = kind === 'cardOpening'
  const split = useSplit(moneyKinds[kind === 'recharge' && sale ? 'rechargeAtSelection' : kind])
  const shares = useShares({ ...split.rules, opensWith: () => split.among(staff()) })

  const staff = () =>
    form().staff.map(({ clerkId, name }, place) => ({ clerkId, clerkName: name, isMaster: Number(!place) }))
  function rebuild(earners: Earner[]) {
    const { received } = form()
    shares.set([{ earners: received === '' && isOpening ? [] : earners }], received)
  }
  rebuild([])
  const rows = computed(() => shares.groups.flatMap((group) => group.rows))
  const isAutomatic = () => rows.value.every(({ achievementType }) => achievementType === shareOrigins.automatic)
  function refresh() {
    const isAlone = isOpening && staff().length === 1
    if (isAutomatic() && (isOpening || rows.value.length)) rebuild(isAlone ? inFull(staff()) : split.among(staff()))
    else shares.follow(form().received)
  }

  watch(() => form().received, refresh)
  watch(
    () => form().staff,
    () => rebuild(split.among(staff())),
  )
  /** What staff have chosen or typed meanwhile stays. */
  async function loadRates() {
    const { ok } = await split.loadRates()
    refresh()
    return ok
  }
  const ratesLoad = loadRates()

  async function body() {
    if (!(await ratesLoad)) await loadRates()
    const { chargeType, totalAmount, received, giveAmount, payMethodId, payMethod, createTime, remark, staff } = form()
    const [seller] = staff
    return {
      ...sale,
      // at a selection the service wants the seller by name, too, and the shares in both their forms
      ...(sale && !isOpening && { clerkIds: seller?.clerkId, clerkName: seller?.name }),
      chargeType,
      totalAmount: Number(totalAmount),
      received: Number(received),
      giveAmount: Number(giveAmount),
      arrears: Number(arrearsOf(form())),
      payMethodId,
      payMethod,
      createTime,
      remark,
      achievements: shares.sent().map((share) => (sale ? share : omit(share, 'percentage', 'result'))),
      memberClerks: staff.map(({ clerkId, name, storeId }, place) => ({
        clerkId,
        clerkName: name,
        storeId: storeId ?? signedInUser().storeId,
        isMaster: place ? '0' : '1',
      })),
    }
  }

  return { shares, body, check: useClockTime(form, 'createTime') }
}
