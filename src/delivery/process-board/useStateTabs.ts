import { computed } from 'vue'
import { erpColumns } from '@/common/columns'
import { useAnswer, useList } from '@/core/blocks'
import type { CustomColumn } from '@/core/grid'
import { ColumnDrawer } from '@/core/widgets'
import { loadBoardSettings, stateTabsType } from './board.api'
import { boardStates } from './boardStates'

/** The states that have a tab for this user, and the drawer in which they are chosen. */
export function useStateTabs() {
  const settings = useList(() => erpColumns.load(stateTabsType), { ready: loadBoardSettings })
  const openDrawer = useAnswer(ColumnDrawer)
  const save = async (records: CustomColumn[]) => (await erpColumns.save(stateTabsType, records)).ok

  return {
    settings,
    /** The settings carry no key: they stand in the order of the states. */
    states: computed(() => boardStates.filter((_, place) => settings.rows[place]?.columnStatus === 1)),
    async arrange() {
      const saved = await openDrawer({ records: settings.rows, only: 'ticks', save })
      if (saved) settings.rows = saved.records
    },
  }
}
