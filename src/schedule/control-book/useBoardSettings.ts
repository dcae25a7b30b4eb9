import { reactive } from 'vue'
import type { BookingKind } from '@/common/slots'
import { inTurn } from '@/core/helpers/turns'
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
  /** Chosen before the kept settings have come: it stays. */
  const chosen: { kinds?: boolean; places?: boolean } = {}
  const settings = reactive({
    kinds: { month: kindsAmong([]), day: kindsAmong([]) },
    showsPlaces: false,
    /** Also where they couldn't be had: the board then shows everything. */
    areKnown: false,
    chooseKinds(view: View, kinds: BookingKind[]) {
      chosen.kinds = true
      const searchTypes = kinds.map(searchTypeOf)
      settings.kinds[view] = kindsAmong(searchTypes)
      save({ [`${view}Types`]: searchTypes })
    },
    showPlaces(isShown: boolean) {
      chosen.places = true
      settings.showsPlaces = isShown
      save({ nocheduleStatua: isShown ? 0 : 1 })
    },
  })

  /** One after the other, so that the last choice is the one that stays. */
  const afterOthers = inTurn()
  void afterOthers(async () => {
    const result = await loadBoardSettings()
    const { monthTypes, dayTypes, nocheduleStatua } = (result.ok && result.data) || {}
    if (!chosen.kinds) settings.kinds = { month: kindsAmong(monthTypes), day: kindsAmong(dayTypes) }
    if (!chosen.places) settings.showsPlaces = nocheduleStatua === 0
    settings.areKnown = true
  })
  const save = (changed: Partial<KeptSettings>) => void afterOthers(() => saveBoardSettings(changed))

  return settings
}

export type BoardSettings = ReturnType<typeof useBoardSettings>
