import { computed, watch, type Ref } from 'vue'
import { latestWrite } from '@/core/helpers/latestWrite'
import type { Draft } from './draft'
import type { Remark } from './remark/remark'
import type { Selection } from './useSelection'
import type { View } from './views'

interface Place {
  view: View
  sort: number
  marks: string[]
  showsPictures: boolean
  /** The key of the photo in the big view. */
  big?: string
  remark?: Remark
}

/** Writes down where the customer is as it changes, and goes back there in the next window of the round. */
export function useWindowDraft(selection: Selection, draft: Draft, remark: Ref<Remark | undefined>) {
  const { view, sort, marks, showsPictures, bigView } = selection
  const kept = draft.part<Place>('place')
  const reading = kept.read()
  void reading.then((left) => (showsPictures.value = left?.showsPictures ?? showsPictures.value))
  const writer = latestWrite((place: Place) => kept.write(place).then(() => true))

  const place = computed((): Place => ({
    view: view.value,
    sort: sort.value,
    marks: [...marks.value],
    showsPictures: showsPictures.value,
    big: bigView.photo.value?.key,
    remark: remark.value,
  }))
  let isKeeping = false
  watch(place, (now) => isKeeping && void writer.write(now))

  return {
    /** Once the first list has come. */
    async takeUp() {
      const left = await reading
      if (left) {
        if (left.view.kind !== 'all' || left.sort !== sort.value) await selection.show(left.view, left.sort)
        if (left.big) bigView.open({ key: left.big })
        marks.value = new Set(left.marks)
        if (selection.shown.value.some(({ key }) => key === left.remark?.key)) remark.value = left.remark
      }
      isKeeping = true
    },
    /** Removes all of the round's draft, for good. */
    async discard() {
      isKeeping = false
      await writer.settled()
      await draft.discard()
    },
  }
}
