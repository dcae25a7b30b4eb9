import type { VxeFilterPanel, VxeGlobalRendererHandles, VxeTableDefines } from 'vxe-table'

/** What the grid hands to a filter panel that it opens. */
export type PanelParams = Omit<VxeGlobalRendererHandles.RenderTableFilterParams, '$panel'> & { $panel: VxeFilterPanel }

/** The one option that keeps a panel's state, with the type of its `data`. */
export type PanelOption<Data> = Omit<VxeTableDefines.FilterOption, 'data'> & { data: Data }

export interface Choice {
  label: string
  value: string | number
}

/** What a staff filter tells the list on which it was confirmed. */
export interface StaffFilterEvent {
  column: VxeTableDefines.ColumnInfo
  property: string
  values: (string | number)[]
  columnIndex: number
}
