import { computed, reactive, ref } from 'vue'
import { useRouter } from 'vue-router'
import { links } from '@/common/links'
import { signedInUser } from '@/common/session'
import { useOptions } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { readablePhone } from '@/core/helpers/texts'
import { once } from '@/core/helpers/turns'
import { notSent } from '@/core/request'
import { can } from '@/core/session'
import { useEarlyPayment } from '@/payments'
import { allShotTypes } from '../choices'
import { loadCrmSetup } from '../crmSetup.api'
import { firstStatus, type Customer } from '../customer'
import { budgetFault, missingChoice } from '../customer-form/customerDraft'
import { markState } from '../customer.api'
import { updateCustomer } from './customerPanel.api'
import { faultOfStep, isAudit, mayAudit, stepKindOf } from './follow-up/followSteps'
import { decideAudit, repealAudit, saveStep } from './follow-up/followUp.api'
import type { ShownCustomer } from './useShownCustomer'

interface Frame {
  isReadOnly: () => boolean
  /** The list is at its tab of audits. */
  isAuditing: () => boolean
  /** Waits for the pictures of the step. */
  hasAllFiles: () => Promise<boolean>
  isFormValid: () => Promise<boolean>
  showPage: (page: 'step' | 'data') => void
  advance: () => void
  hide: () => void
}

/** All that the panel sends. One action runs at a time, and nothing is saved before all rules are met. */
export function usePanelActions(shown: ShownCustomer, frame: Frame) {
  const router = useRouter()
  const shotTypes = useOptions(allShotTypes)
  const takeEarlyPayment = useEarlyPayment()
  const busy = ref(false)
  const mayDecide = computed(() => !!shown.customer && isAudit(shown.customer) && mayAudit(shown.customer.checkInfo))

  const oneAtATime = once(busy)
  const alone = <Args extends unknown[]>(action: (customer: Customer, ...args: Args) => Promise<unknown>) =>
    oneAtATime(async (...args: Args) => {
      if (!shown.loading && shown.customer) await action(shown.customer, ...args)
    })

  /** Old numbers, landlines and masked phones pass no rule of the form: they hold up nothing but its own saves. */
  async function isDraftSound({ isMobile }: Customer, { checksFields = true } = {}) {
    const { draft } = shown
    const isValid = !checksFields || (await frame.isFormValid())
    const tooLarge = budgetFault(draft)
    const missing = missingChoice(draft) ?? (Number(isMobile) === 1 && !draft.mobile ? '不能清空手机号' : undefined)
    if (isValid && !tooLarge && !missing) return true
    if (tooLarge) toast.warning(tooLarge)
    else if (missing) toast.error(missing)
    frame.showPage('data')
    return false
  }

  async function isStepSound(customer: Customer) {
    // read anew: a manager may have changed what is required since this window was opened
    const setup = await loadCrmSetup()
    const fault = faultOfStep(customer, shown.step, setup.ok ? setup.data : undefined)
    if (!fault) return true
    toast.error(fault)
    frame.showPage('step')
    return false
  }

  async function isUpToDate() {
    const hasNews = await shown.catchUp()
    if (hasNews) toast.warning('这位客户刚有新的变动，请核对后再保存；您填写的内容都还在')
    return hasNews === false
  }

  async function update(customer: Customer, more: object) {
    const { ok } = await updateCustomer(customer, shown.draft, more)
    if (ok) shown.noteSaved()
    return ok
  }
  const updateWithTimes = (customer: Customer, remark = shown.step.remark) =>
    update(customer, { remark, createTime: customer.createTime, lastOrderTime: customer.lastOrderTime })

  /** The panel stays on a customer for whom a remark is still being written. */
  async function finish({ customerId }: Customer, goOn: () => void) {
    const loading = shown.load(customerId)
    if (shown.remark.trim()) await loading
    else goOn()
  }

  async function saveData(customer: Customer) {
    if (!(await isDraftSound(customer)) || !(await isUpToDate())) return
    if (!(await updateWithTimes(customer))) return
    toast.success('更新成功')
    await shown.load(customer.customerId)
  }

  async function takeStep(customer: Customer) {
    if (!(await isDraftSound(customer)) || !(await isStepSound(customer))) return
    const result = await shown.takeStep(async () =>
      (await isUpToDate()) && (await updateWithTimes(customer))
        ? saveStep(customer, shown.step, shown.draft.siteId)
        : notSent,
    )
    if (!result.ok) {
      if (result.why === 'refused') await shown.catchUp({ quiet: true })
      return
    }
    toast.success('更新成功')
    const orderId = result.data?.orderId
    const takesMoney = orderId && can('theGuestPayment_beforePay')
    if (takesMoney) await Promise.all([shown.load(customer.customerId), takeEarlyPayment({ orderId })])
    await finish(customer, customer.firstStatusCode === firstStatus.allot ? frame.hide : frame.advance)
  }

  async function decide(customer: Customer) {
    // a decision must be possible on a customer whose data are incomplete
    const updates = !frame.isReadOnly() && shown.isDraftChanged
    if (updates && !(await isDraftSound(customer))) return
    if (!(await isUpToDate())) return
    if (updates && !(await updateWithTimes(customer, ''))) return
    if (!(await decideAudit(customer, shown.step)).ok) return
    toast.success('已完成审核')
    await finish(customer, frame.isAuditing() ? frame.advance : frame.hide)
  }

  /** The customer's state says what is saved: a decision, the step that is due, or the data alone. */
  const save = alone(async (customer) => {
    if (!(await frame.hasAllFiles())) return
    if (isAudit(customer) && shown.step.checkStatus) return decide(customer)
    if (mayDecide.value && !shown.isDraftChanged) return toast.warning('请选择审核结果')
    if (frame.isReadOnly()) return
    return stepKindOf(customer) && !isAudit(customer) ? takeStep(customer) : saveData(customer)
  })

  const repeal = alone(async (customer) => {
    if (shown.isDraftChanged && !(await ask('客户资料的修改还未保存，仍要撤销审核吗？'))) return
    // not every service says whose it is
    const isOwn = customer.checkInfo?.canCancel
    if (!isOwn && !(await ask('撤销后这次提交作废，要重新提交。如果是同事提交的，请先和同事确认。确定撤销审核吗？')))
      return
    if (!(await isUpToDate())) return
    if (!(await repealAudit(customer, shown.step)).ok) return
    toast.success('撤销审核成功')
    await finish(customer, frame.hide)
  })

  const openOrder = alone(async (customer) => {
    if (!readablePhone(shown.draft.mobile)) return (await ask('请先完善客户电话信息')) && frame.showPage('data')
    if (!(await isDraftSound(customer, { checksFields: false })) || !(await isUpToDate())) return
    const { mobile, shotType } = shown.draft
    if (!(await update(customer, { remark: shown.step.remark, storeId: signedInUser().storeId }))) return
    toast.success('更新成功')
    shown.step.remark = '' // it has gone with the update
    const orderType = shotTypes.items.find(({ id }) => id === shotType)?.serviceType
    await router.push({ path: links.billing, query: { orderType, mobile, firstStatusCode: customer.firstStatusCode } })
  })

  const setPhoneState = alone(async ({ customerId }, stateId: number) => {
    if (!(await markState(customerId, 'mobileStatus', stateId)).ok) return
    shown.notePhoneState(stateId)
    await shown.catchUp()
  })

  return reactive({ busy, mayDecide, save, repeal, openOrder, setPhoneState })
}
