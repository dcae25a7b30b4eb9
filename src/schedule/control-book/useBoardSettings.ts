import { reactive } from 'vue'
import type { BookingKind } from '@/common/slots'
import { controlBook, kindsOf, searchTypeOf } from '../boards/boards'
import { loadBoardSettings, saveBoardSettings, type KeptSettings } from './controlBook.api'

export type View = 'month' | 'day'

/** In the board's order; all of them in place of none. */
function kindsAmong(searchTypes: string[] | null | undefined) {
  const all = kindsOf(controlBook)
  const found = all.filter((kind) => searchTypes?.map(String).includes(searchTypeOf(kind)))
  return found.length ? found : all
}

/** The kinds that each view shows, and whether empty places stand among the shootings: the server keeps it for the user. */
export function useBoardSettings() {
  const settings = reactive({
    kinds: { month: kindsAmong([]), day: kindsAmong([]) },
    showsPlaces: false,
    /** Also where they couldn't be had: the board then shows everything. */
    areKnown: false,
    chooseKinds(view: View, kinds: BookingKind[]) {
      const searchTypes = kinds.map(searchTypeOf)
      settings.kinds[view] = kindsAmong(searchTypes)
      save({ [`${view}Types`]: searchTypes })
    },
    showPlaces(isShown: boolean) {
      settings.showsPlaces = isShown
      save({ nocheduleStatua: isShown ? 0 : 1 })
    },
  })

  /** One after the other, so that the last choice is the one that stays. */
  let saves: Promise<unknown> = loadBoardSettings().then((result) => {
    const { monthTypes, dayTypes, nocheduleStatua } = (result.ok && result.data) || {}
    settings.kinds = { month: kindsAmong(monthTypes), day: kindsAmong(dayTypes) }
    settings.showsPlaces = nocheduleStatua === 0
    settings.areKnown = true
  })
  function save(changed: Partial<KeptSettings>) {
    saves = saves.then(() => saveBoardSettings(changed))
  }

  return settings
}

export type BoardSettings = ReturnType<typeof useBoardSettings>
