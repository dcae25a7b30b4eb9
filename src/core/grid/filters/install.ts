import { VxeUI } from 'vxe-table'
import { h, type App, type Component } from 'vue'
import FilterExcel from './FilterExcel.vue'
import FilterExtend from './FilterExtend.vue'
import FilterInput from './FilterInput.vue'
import OrganizationFilter from './OrganizationFilter.vue'

type Renderer = Parameters<typeof VxeUI.renderer.add>[1]

const fieldText = (row: object, path: string) => {
  const value = path.split('.').reduce<unknown>((at, name) => (at as Record<string, unknown> | null)?.[name], row)
  return value === undefined || value === null ? '' : String(value)
}

/** The panels with the options that a column starts from, and how the grid itself resets and tests them. */
const panels: Record<string, { panel: Component; rules: Renderer }> = {
  FilterExcel: {
    panel: FilterExcel,
    rules: {
      createTableFilterOptions: () => [{ value: [], data: { vals: [], sVal: '', tempCheckedValue: [] } }],
      tableFilterResetMethod: ({ options }) => {
        for (const option of options) {
          option.value = []
          Object.assign(option.data, { tempCheckedValue: [], sVal: '' })
        }
      },
    },
  },
  FilterInput: {
    panel: FilterInput,
    rules: {
      createTableFilterOptions: () => [{ data: '' }],
      tableFilterResetMethod: ({ options }) => {
        for (const option of options) option.data = ''
      },
      tableFilterRecoverMethod: ({ option }) => {
        option.data = ''
      },
      tableFilterMethod: ({ option, row, column }) => {
        const text = fieldText(row, column.field)
        return text !== '' && text.includes(option.data)
      },
    },
  },
  FilterExtend: {
    panel: FilterExtend,
    rules: {
      createTableFilterOptions: () => [{ data: [] }],
      tableFilterResetMethod: ({ options }) => {
        for (const option of options) option.data = []
      },
    },
  },
  OrganizationFilter: { panel: OrganizationFilter, rules: { createTableFilterOptions: () => [{ data: [] }] } },
}

/** The client's own filter panels: a column names one as its filter renderer. */
export function installFilters(app: App) {
  for (const [name, { panel, rules }] of Object.entries(panels)) {
    app.component(name, panel)
    if (VxeUI.renderer.get(name)) continue // a second app in the same process
    VxeUI.renderer.add(name, {
      ...rules,
      showTableFilterFooter: false,
      renderTableFilter: (_options, params) => h(panel, { params, key: params.column.id }),
    })
  }
}
