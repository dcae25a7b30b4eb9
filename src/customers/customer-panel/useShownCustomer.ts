import { computed, reactive, ref, shallowRef } from 'vue'
import { signedInUser } from '@/common/session'
import { tellIfGone, useSingleSave } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { mapData, type CallResult } from '@/core/request'
import type { Customer, CustomerRow } from '../customer'
import { blankDraft, draftOf, type CustomerDraft } from '../customer-form/customerDraft'
import { loadCustomer, loadIsLocked } from '../customer.api'
import { useChosenNames } from '../useChosenNames'
import { changeText, comparable, takeIn, type DraftField } from './colleagues'
import { blankStep, stepOf, type Step } from './follow-up/followSteps'
import type { StepAnswer } from './follow-up/followUp.api'
import { loadLog, saveRemark, type LogEntry } from './history/history.api'

export interface News {
  text: string
  /** The user has typed something else there; the form still holds that. */
  clash?: DraftField
}

const logText = ({ operationTime, operationUserName, operationContent }: LogEntry) =>
  `${operationUserName} ${operationTime} ${operationContent}`

/** The customer in the panel: as the service has it, as the user has edited it, and what colleagues did meanwhile. */
export function useShownCustomer(rowOf: (customerId: string) => CustomerRow | undefined) {
  const namesOf = useChosenNames()
  const customer = shallowRef<Customer>()
  const draft = ref(blankDraft())
  const step = ref(blankStep())
  const remark = ref('')
  const newSingles = () => ({
    remark: useSingleSave<string>(),
    step: useSingleSave<{ step: Step; draft: CustomerDraft }, StepAnswer>(),
  })
  /** Of each customer their own: an answer may come late. */
  let singles = newSingles()
  /** The two forms as the service knows them. */
  const base = shallowRef({ draft: blankDraft(), step: blankStep() })
  const news = ref<News[]>([])
  const loading = ref(false)
  /** Count the loads, and all that may have added to the history. */
  const openings = ref(0)
  const revision = ref(0)
  let knownLog: Set<string> | undefined
  /** An answer counts only if nothing was loaded or saved since it was asked for. */
  let turn = 0

  const isDraftChanged = computed(() => comparable(draft.value) !== comparable(base.value.draft))
  const isStepChanged = computed(() => comparable(step.value) !== comparable(base.value.step))

  function show(shown: Customer | undefined) {
    const forms = () =>
      shown ? { draft: draftOf(shown), step: stepOf(shown) } : { draft: blankDraft(), step: blankStep() }
    customer.value = shown
    base.value = forms()
    ;({ draft: draft.value, step: step.value } = forms())
    news.value = []
    openings.value++
  }

  /** That somebody may only be looked at is sure to stand in rows of lists, which may show others by now, or none. */
  async function loadWithRight(customerId: string, quiet?: boolean) {
    const known = [rowOf(customerId), customer.value].find((one) => String(one?.customerId) === customerId)
    const detail = await loadCustomer(customerId, quiet)
    if (!quiet) tellIfGone(detail)
    if (!detail.ok || detail.data.notEdit === true) return detail
    const isLocked = known ? { ...detail, data: known.notEdit === true } : await loadIsLocked(detail.data)
    if (!isLocked.ok && !quiet) toast.error(isLocked.msg)
    return mapData(isLocked, (notEdit) => ({ ...detail.data, notEdit }))
  }

  async function read(customerId: number | string, quiet?: boolean) {
    const own = ++turn
    const [detail, log] = await Promise.all([loadWithRight(String(customerId), quiet), loadLog(customerId)])
    return own === turn ? { detail, log: log.ok ? (log.data ?? []) : undefined } : undefined
  }

  /** Shows a customer afresh. A remark that is being written stays while the customer does. False where none came. */
  async function load(customerId: number | string) {
    if (String(customerId) !== String(customer.value?.customerId)) {
      remark.value = ''
      singles = newSingles()
    }
    draft.value = structuredClone(base.value.draft)
    step.value = structuredClone(base.value.step)
    loading.value = true
    const answer = await read(customerId)
    if (!answer) return undefined
    loading.value = false
    knownLog = answer.log && new Set(answer.log.map(logText))
    show(answer.detail.ok ? answer.detail.data : undefined)
    return answer.detail.ok
  }

  function clear() {
    turn++
    loading.value = false
    remark.value = ''
    show(undefined)
  }

  function deedsOfOthers(log: LogEntry[] | undefined): News[] {
    const unknown = log?.filter((entry) => knownLog && !knownLog.has(logText(entry))) ?? []
    if (log) knownLog = new Set(log.map(logText))
    if (unknown.length) revision.value++
    const { clerkName } = signedInUser()
    return unknown.filter((entry) => entry.operationUserName !== clerkName).map((entry) => ({ text: logText(entry) }))
  }

  function merge(before: Customer, now: Customer): News[] {
    const changes = takeIn(base.value.draft, draft.value, draftOf(now))
    takeIn(base.value.step, step.value, stepOf(now))
    base.value = { draft: draftOf(now), step: stepOf(now) }
    const { mobileStatus } = before // not every service tells it again
    customer.value = { mobileStatus, ...now }
    const told = changes.flatMap(({ field, isClash }): News | [] => {
      const text = changeText(now, field, namesOf(now))
      return text ? { text, clash: isClash ? field : undefined } : []
    })
    if (now.operation === before.operation && now.checkInfo?.checkId === before.checkInfo?.checkId) return told
    // the same code means another outcome in another state
    step.value.operationType = step.value.checkStatus = ''
    return [{ text: `状态已变为“${now.secondStatusName}”` }, ...told]
  }

  /** Reads the customer again, keeping all that was typed. Gives whether there is news; undefined without an answer. */
  async function catchUp({ quiet = false } = {}) {
    const before = customer.value
    const answer = before && !loading.value && (await read(before.customerId, quiet))
    if (!answer || !answer.detail.ok) return undefined
    const found = [...deedsOfOthers(answer.log), ...merge(before, answer.detail.data)]
    const isOutdated = ({ clash }: News) => clash && found.some((one) => one.clash === clash)
    news.value = [...news.value.filter((one) => !isOutdated(one)), ...found]
    return found.length > 0
  }

  return reactive({
    customer,
    draft,
    step,
    remark,
    /** What the user has corrected since is another remark, or step: the former isn't wanted any more. */
    async addRemark() {
      const { customerId } = customer.value!
      const { remark: single } = singles
      const typed = remark.value
      const text = typed.trim()
      if (single.doubt.value?.wanted !== text) single.moveOn()
      const result = await single.save(text, () => saveRemark(customerId, text))
      // by now the panel may show another customer, or this one afresh
      if (result.ok && single === singles.remark && remark.value.startsWith(typed))
        remark.value = remark.value.slice(typed.length)
      return result
    },
    takeStep(send: () => Promise<CallResult<StepAnswer>>) {
      const wanted = copyOf({ step: step.value, draft: draft.value })
      if (!isEqual(singles.step.doubt.value?.wanted.step, wanted.step)) singles.step.moveOn()
      return singles.step.save(wanted, send)
    },
    news,
    loading,
    openings,
    revision,
    isDraftChanged,
    isChanged: computed(() => isDraftChanged.value || isStepChanged.value || remark.value.trim() !== ''),
    load,
    clear,
    catchUp,
    /** The service has taken the form as it stands. */
    noteSaved() {
      turn++
      base.value = { ...base.value, draft: JSON.parse(JSON.stringify(draft.value)) as typeof draft.value }
      news.value = []
    },
    notePhoneState(mobileStatus: number) {
      if (customer.value) customer.value = { ...customer.value, mobileStatus }
    },
    takeTheirs(clashing: News) {
      Object.assign(draft.value, { [clashing.clash!]: draftOf(customer.value!)[clashing.clash!] })
      clashing.clash = undefined
    },
  })
}

export type ShownCustomer = ReturnType<typeof useShownCustomer>
