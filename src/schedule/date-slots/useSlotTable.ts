import dayjs from 'dayjs'
import { computed, reactive, ref, watch } from 'vue'
import { loadScheduleSetting, useDoorTeams, weekdayOf, type SlotKind } from '@/common/slots'
import { runDelete, sendChange, takeInChanges, useList } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { whileBusy } from '@/core/presses'
import { mapData, notSent, type CallResult } from '@/core/request'
import {
  endAfter,
  guestsFirst,
  rangeOf,
  sharedSlot,
  slotAfter,
  slotFrom,
  type PlannedSlot,
} from '../weekly-slots/plannedSlot'
import { deleteSlotOfDate, loadSlotsOfDates, saveSlotsOfDates } from '../weekly-slots/slots.api'

export interface DayRow extends PlannedSlot {
  /** The time that it was loaded with: ids change when the date gets slots of its own. */
  key: string
  /** While it is edited. */
  edit?: {
    times: string[]
    places: number | ''
    /** Its save got no answer. */
    isInDoubt?: boolean
  }
}

/** A date's slots get other ids when it gets slots of its own. */
const withoutId = (slot: PlannedSlot) => ({ ...slotFrom(slot, ''), id: undefined })
const slotOfRow = (row: DayRow) => slotFrom(row, '')
const isSameSlot = (one: PlannedSlot, other: PlannedSlot) =>
  rangeOf(one) === rangeOf(other) && Number(one.maximumCapacity) === Number(other.maximumCapacity)

/** The slots of one date and kind, edited and saved row by row. */
export function useSlotTable({ storeId, day, kind }: { storeId: number; day: string; kind: SlotKind }) {
  const dates = { storeId, startDate: day, endDate: day }
  const week = weekdayOf(day)
  const doorTeams = useDoorTeams(storeId)

  async function load() {
    const [result, setting] = await Promise.all([
      loadSlotsOfDates(dates, kind, week),
      loadScheduleSetting(kind, week, storeId),
    ])
    // the day goes back whole, with all that came with its slots
    return mapData(result, (slots) =>
      slots.map((slot) => ({ ...slot, ...slotFrom(slot, (setting.ok && setting.data.scheduleMinute) || '') })),
    )
  }
  const loaded = useList(load)

  const rows = ref<DayRow[]>([])
  // what is being edited outlasts the load that follows the save of another row
  watch(
    () => loaded.rows,
    (slots) => {
      const hasArrived = (row: DayRow) => row.edit!.isInDoubt && slots.some((slot) => isSameSlot(slot, editedSlot(row)))
      const pending = rows.value.filter((row) => row.edit && !hasArrived(row))
      const fresh = slots.map((slot) => ({
        ...slot,
        key: rangeOf(slot),
        edit: pending.find(({ key }) => key === rangeOf(slot))?.edit,
      }))
      const others = pending.filter((row) => fresh.every(({ key }) => key !== row.key))
      rows.value = [...fresh, ...others.map((row) => ({ ...row, id: undefined }))]
    },
  )

  function edit(row: DayRow) {
    row.edit = { times: [row.serviceStartTime, row.serviceEndTime], places: row.maximumCapacity }
  }

  let added = 0
  function add() {
    const last = rows.value.at(-1)
    if (!last) return void toast.info('请在本周安排档期！')
    const now = dayjs().format('HH:mm')
    const times = [now, endAfter(now, 120)]
    const { onlineCapacity, scheduleArea, maximumCapacity: places } = last
    rows.value = [
      ...rows.value,
      { ...slotAfter(last, ''), onlineCapacity, scheduleArea, key: `added-${++added}`, edit: { times, places } },
    ]
  }

  /** A new row goes; a stored one is as it was. */
  function cancel(row: DayRow) {
    row.edit = undefined
    if (!row.id) rows.value = rows.value.filter(({ key }) => key !== row.key)
  }

  function editedSlot(row: DayRow): PlannedSlot {
    const { times, places } = row.edit!
    return {
      ...slotOfRow(row),
      serviceStartTime: times[0] ?? '',
      serviceEndTime: times[1] ?? '',
      maximumCapacity: places,
      onlineCapacity: Math.min(Number(row.onlineCapacity), Number(places)),
    }
  }

  /** Other places of a home visit are shared anew among the door teams. */
  async function withShares(row: DayRow) {
    const slot = editedSlot(row)
    if (kind !== 'homeVisit' || slot.maximumCapacity === row.maximumCapacity) return slot
    const teams = await doorTeams.known()
    return teams && sharedSlot(slot, teams)
  }

  /** The other slots of the day as they are now, and this one as it is to be saved. */
  async function takeIn(row: DayRow) {
    const [now, edited] = await Promise.all([load(), withShares(row)])
    if (!now.ok || !edited) return undefined
    const own = now.data.find((slot) => row.id && (slot.id === row.id || rangeOf(slot) === row.key))
    if (row.id && !own) {
      toast.warning(`同事刚刚修改了${row.key}的档期，请核对后再保存`)
      await loaded.reload()
      return undefined
    }
    const taken = await takeInChanges({
      was: { slot: withoutId(row) },
      mine: { slot: withoutId(edited) },
      read: async () => ({ ...now, data: { slot: withoutId(own ?? row) } }),
      labels: { slot: '这个档期' },
      texts: { slot: (slot: PlannedSlot) => `${rangeOf(slot)} 数量${slot.maximumCapacity}` },
    })
    return (
      taken && { slot: { ...own, ...taken.mine.slot, id: own?.id }, others: now.data.filter((slot) => slot !== own) }
    )
  }

  async function send(row: DayRow): Promise<CallResult<unknown>> {
    const taken = await takeIn(row)
    if (!taken) return notSent
    const { slot, others } = taken
    const isMoving = (other: PlannedSlot) => rows.value.some(({ id, edit: changes }) => id === other.id && changes)
    if (others.some((other) => rangeOf(other) === rangeOf(slot) && (!row.id || !isMoving(other)))) {
      toast.warning('该时间段已经存在，请选择其他时间段!')
      return notSent
    }
    return sendChange(saveSlotsOfDates(dates, kind, week, [...others, slot], true))
  }

  /** Each save sends the whole day, so it waits for the one before: it would undo it otherwise. */
  const isSaving = ref(false)
  async function save(row: DayRow) {
    const { times } = row.edit!
    if (!times[0] || !times[1]) return void toast.warning('请先选择时间段!')
    if (times[0] >= times[1]) return void toast.warning('结束时间应晚于开始时间')
    const isMoved = row.id && times.join('-') !== row.key
    const question = guestsFirst(isMoved ? [row] : [], '确定修改时间吗？')
    if (question && !(await ask(question))) return
    const result = await send(row)
    if (result.ok) {
      toast.success('保存成功！')
      cancel(row)
    } else if (result.why === 'declined') return
    else if (result.why === 'refused') void ask(result.msg, { title: '友情提示' })
    else if (result.msg) toast.error(result.msg)
    if (!result.ok && result.why === 'failed') row.edit!.isInDoubt = true
    await loaded.reload()
  }

  const remove = (row: DayRow) =>
    runDelete({
      ask: guestsFirst([row], '您确认删除吗？'),
      askTitle: '友情提示',
      send: () => deleteSlotOfDate(row.id!),
      after() {
        row.edit = undefined
        return loaded.reload()
      },
    })

  return reactive({
    rows: computed(() => (loaded.failed ? [] : rows.value)),
    loading: computed(() => loaded.loading),
    failed: computed(() => loaded.failed),
    reload: loaded.reload,
    isSaving,
    isEdited: computed(() => rows.value.some((row) => row.edit)),
    edit,
    add,
    cancel,
    save: once(isSaving)((row: DayRow) => whileBusy(() => save(row))),
    remove,
  })
}
