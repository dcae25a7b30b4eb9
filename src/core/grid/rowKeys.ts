import type { Directive } from 'vue'

interface Grid {
  getTableData(): { visibleData: object[] }
  getCurrentRecord(): object
  setCurrentRow(row: object): Promise<unknown>
  scrollToRow(row: object): Promise<unknown>
}

const steps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 }

/**
 * The rows of a grid by keyboard: the arrows lead from one to the next, Space ticks the current one, and Enter does what
 * a double click does.
 *
 *     <vxe-table ref="table" v-row-keys="() => table">
 */
export const vRowKeys: Directive<HTMLElement, () => Grid | null> = {
  mounted(box, { value: gridOf }) {
    box.tabIndex = 0
    box.addEventListener('keydown', (event) => {
      const grid = gridOf()
      if (!grid || event.target !== box) return // meant for a button or a field in the grid
      const step = steps[event.key]
      if (step) {
        const { visibleData: rows } = grid.getTableData()
        const next = rows[rows.indexOf(grid.getCurrentRecord()) + step]
        if (next) void grid.setCurrentRow(next).then(() => grid.scrollToRow(next))
      } else if (event.key === ' ') {
        box
          .querySelector<HTMLElement>('.row--current .vxe-body--column:not(.fixed--hidden) .vxe-cell--checkbox')
          ?.click()
      } else if (event.key === 'Enter') {
        box
          .querySelector('.row--current .vxe-body--column')
          ?.dispatchEvent(new MouseEvent('dblclick', { bubbles: true, cancelable: true }))
      } else return
      event.preventDefault()
    })
  },
}
