import { computed, reactive, ref, watch } from 'vue'
import { entryOf, isEdited, merged, useEntrySaves, type Entry } from '@/common/photo-control'
import { isShot, type ArrangedRound, type FlatSpot, type RoundKey } from '@/common/rounds'
import type { Studios } from '@/common/studios'
import { toast } from '@/core/feedback'
import { checkSpot, saveSpot } from './arranging.api'
import { comparable, outOfStep, sentSpot, spotFormOf, spotWords, type SpotForm } from './forms'

export type SpotRow = Entry<SpotForm> & { stored: Partial<FlatSpot>; status: FlatSpot['photographerStatus'] }

/** A child is shot by several crews at once. */
const childShooting = 0

const rowOf = (stored: Partial<FlatSpot>): SpotRow => ({
  ...entryOf(stored.id ?? '', spotFormOf(stored)),
  stored,
  status: stored.photographerStatus ?? 0,
})

/** The shootings of a round, saved together. What was refused stays as it was typed. */
export function useSpotRows(
  key: RoundKey,
  source: { round: ArrangedRound | undefined; reload: () => Promise<unknown> },
  studios: Pick<Studios, 'nameFor'>,
) {
  const rows = ref<SpotRow[]>([])
  watch(
    () => source.round,
    (round) => (rows.value = merged(rows.value, round!.photoArranges.map(rowOf))),
  )

  const spots = computed(() => [...new Map(source.round?.photoArranges.map((spot) => [spot.scenicId, spot])).values()])

  function add() {
    const { scenicId, scenicName, photoStoreId } = spots.value[0] ?? {}
    rows.value.push(rowOf({ scenicId, scenicName, photoStoreId }))
  }

  function sent({ form, stored }: SpotRow) {
    const round = source.round!
    const { scenicId } = form
    const scenicName = spots.value.find((spot) => spot.scenicId === scenicId)?.scenicName ?? form.scenicName
    const own = { scenicId, scenicName, identification: 1, orderType: round.orderType }
    return { ...sentSpot(form, stored, round, studios), ...own }
  }

  const saveEntries = useEntrySaves<SpotRow>(
    { key, reload: source.reload },
    {
      kind: 'shooting',
      entriesIn: ({ photoArranges }) => photoArranges.map(rowOf),
      areShootings: true,
      ...spotWords,
    },
  )

  async function save() {
    if (rows.value.some(({ state }) => state === 'saved')) await source.reload()
    const changed = rows.value.filter(isEdited)
    if (!changed.length) return void toast.info('拍摄安排没有修改')
    for (const row of changed) {
      // what is sent can't say that it takes no place: a full slot stays full
      const { isUseSchedule } = spotFormOf(row.stored)
      row.form = { ...comparable(row.form), isUseSchedule }
    }
    await saveEntries(changed, {
      obstacle: () =>
        Number(source.round!.orderType) === childShooting
          ? undefined
          : outOfStep(rows.value.filter(({ stored }) => !isShot(stored)).map(sent)),
      check: (row) => checkSpot(sent(row)),
      send: (row) => saveSpot(sent(row)),
    })
  }

  return reactive({
    rows,
    spots,
    isChanged: computed(() => rows.value.some(isEdited)),
    add,
    drop: (row: SpotRow) => (rows.value = rows.value.filter(({ key: own }) => own !== row.key)),
    save,
  })
}
