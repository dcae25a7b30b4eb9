import { computed, reactive, ref, watch } from 'vue'
import { askDespite, isClash, isShot, loadRound, takeInRound, type ArrangedRound, type FlatSpot } from '@/common/rounds'
import { textOfBooking } from '@/common/slots'
import type { Studios } from '@/common/studios'
import { sendChange, useSingleSave } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData, type CallResult } from '@/core/request'
import { checkSpot, saveSpot } from './arranging.api'
import { comparable, missingTime, outOfStep, sentSpot, spotFormOf, spotWords, type SpotForm } from './forms'

export interface SpotRow {
  id: number
  form: SpotForm
  /** The form as it is stored. */
  untouched: string
  status: FlatSpot['photographerStatus']
  studioName?: string
  isShot: boolean
}

/** A child is shot by several crews at once. */
const childShooting = 0

let rowCount = 0
function rowOf(spot: Partial<FlatSpot>): SpotRow {
  const form = spotFormOf(spot)
  return {
    id: ++rowCount,
    form,
    untouched: JSON.stringify(form),
    status: spot.photographerStatus ?? 0,
    studioName: spot.studioName,
    isShot: isShot(spot),
  }
}
const isChanged = ({ form, untouched }: SpotRow) => JSON.stringify(form) !== untouched

/** The shootings of a round, saved together. What was refused stays as it was typed. */
export function useSpotRows(
  source: { round: ArrangedRound | undefined; reload: () => Promise<unknown> },
  studios: Pick<Studios, 'nameFor'>,
) {
  const rows = ref<SpotRow[]>([])
  watch(
    () => source.round,
    (round) => {
      const unsaved = rows.value.filter(isChanged)
      const stored = round!.photoArranges.map((spot) => unsaved.find(({ form }) => form.id === spot.id) ?? rowOf(spot))
      rows.value = [...stored, ...unsaved.filter(({ form }) => !form.id)]
    },
  )

  const spots = computed(() => [...new Map(source.round?.photoArranges.map((spot) => [spot.scenicId, spot])).values()])

  function add() {
    const { scenicId, scenicName, photoStoreId } = spots.value[0] ?? {}
    rows.value.push(rowOf({ scenicId, scenicName, photoStoreId }))
  }

  function sent({ form }: SpotRow) {
    const round = source.round!
    const { scenicId } = form
    const scenicName = spots.value.find((spot) => spot.scenicId === scenicId)?.scenicName ?? form.scenicName
    const own = { scenicId, scenicName, identification: 1, orderType: round.orderType }
    return { ...sentSpot(form, round, studios), ...own }
  }

  const obstacle = () =>
    rows.value.map(({ form }) => missingTime('拍摄', form.booking)).find(Boolean) ??
    (Number(source.round!.orderType) === childShooting
      ? undefined
      : outOfStep(rows.value.filter((row) => !row.isShot).map(sent)))

  const loadSpots = async () => mapData(await loadRound(source.round!), ({ photoArranges }) => photoArranges)
  const newSingle = () =>
    useSingleSave<SpotForm, unknown, FlatSpot>({
      load: loadSpots,
      idOf: ({ id }) => id,
      isSame: (spot, { scenicId, booking }) =>
        spot.scenicId === scenicId &&
        textOfBooking(spotFormOf(spot).booking).startsWith(`${booking.day} ${booking.start}`.trim()),
      answerOf: () => null,
    })
  const singles = new Map<number, ReturnType<typeof newSingle>>()

  function saveAdded(row: SpotRow, send: () => Promise<CallResult<unknown>>) {
    const single = singles.get(row.id) ?? newSingle()
    singles.set(row.id, single)
    return single.save(comparable(row.form), send, {
      async follow({ row: spot }) {
        if (!spot) return undefined
        row.form.id = spot.id
        return sendChange(send())
      },
    })
  }

  /** What colleagues have changed in a row since comes into it. False when it isn't to be saved now. */
  async function takeIn(row: SpotRow) {
    const { id } = row.form
    if (!id) return true
    const taken = await takeInRound<SpotForm>({
      key: source.round!,
      photoIds: [id],
      was: JSON.parse(row.untouched),
      mine: comparable(row.form),
      formOf({ photoArranges }) {
        const spot = photoArranges.find((one) => one.id === id)
        return spot && spotFormOf(spot)
      },
      giveWay() {
        row.untouched = JSON.stringify(row.form)
        return source.reload()
      },
      ...spotWords,
    })
    if (taken) Object.assign(row, { form: taken.mine, untouched: JSON.stringify(taken.was) })
    return Boolean(taken)
  }

  /** All rows are checked, and their clashes asked about at once. */
  async function mayGoOn(changed: SpotRow[]) {
    const checks = await Promise.all(changed.map((row) => checkSpot(sent(row))))
    if (!checks.every(({ ok }) => ok)) return false
    const clashes = checks.flatMap((check) => (check.ok && isClash(check.data) ? check.data.msg : []))
    return !clashes.length || askDespite([...new Set(clashes)].join('；'))
  }

  async function save() {
    const changed = rows.value.filter(isChanged)
    if (!changed.length) return void toast.info('拍摄安排没有修改')
    for (const row of changed) if (!(await takeIn(row))) return
    const fault = obstacle()
    if (fault) return void toast.warning(fault)
    if (!(await mayGoOn(changed))) return
    for (const row of changed) {
      const send = () => saveSpot(sent(row))
      const result = await (row.form.id ? sendChange(send()) : saveAdded(row, send))
      if (!result.ok) break
      row.untouched = JSON.stringify(row.form)
      if (row === changed.at(-1)) toast.success(result.msg || '保存成功')
    }
    await source.reload()
  }

  return reactive({
    rows,
    spots,
    isChanged: computed(() => rows.value.some(isChanged)),
    add,
    drop: (row: SpotRow) => (rows.value = rows.value.filter(({ id }) => id !== row.id)),
    save,
  })
}
