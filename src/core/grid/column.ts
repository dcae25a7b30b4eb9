import type { Component, CSSProperties, MaybeRefOrGetter, VNodeChild } from 'vue'

/** A field of the row, or one of the `Extra` names that a list gives to columns which are none. */
export type ColumnName<Row, Extra extends string = 'actions'> = (keyof Row & string) | Extra

export interface GridCell<Row> {
  row: Row
  /** Place among the rows shown, from 0. */
  rowIndex: number
}

/** What a column shows, and how. Further names are listed in the type: `GridColumn<Order, 'actions' | 'progress'>`. */
export interface GridColumn<Row = object, Extra extends string = 'actions'> {
  /** Names the field of the row, and the slot that draws the cells. */
  field?: ColumnName<Row, Extra>
  /** Check boxes, or the rows' numbers. */
  type?: 'tick' | 'seq'
  title?: string
  /** A heading above the title, shared with the neighbours that have the same. */
  group?: string
  /** Explains the title. */
  help?: string
  /** Without one it is `minWidth`. Where the grid has room to spare, all columns that scroll grow by their width. */
  width?: number | string
  minWidth?: number
  align?: 'left' | 'center' | 'right'
  fixed?: 'left' | 'right'
  visible?: boolean
  resizable?: boolean
  sortable?: boolean
  filter?: ColumnFilter
  /** The text of a cell. */
  formatter?: (cell: { row: Row; cellValue: unknown }) => unknown
  /** A click on the cell's text does this. */
  press?: (row: Row) => unknown
  /** Draws the cells of a column that several screens share; a screen's own slot comes first. */
  cell?: (cell: GridCell<Row> & { cellValue: unknown }) => VNodeChild
  /** Draws the heading in place of the title; the slot `<field>-header` comes first. */
  header?: () => VNodeChild
  cellClass?: (row: Row) => string | undefined
  cellStyle?: (row: Row) => CSSProperties | undefined
}

/** Objects are compared by their content. */
export type ChoiceValue = string | number | boolean | object

export interface Choice {
  label: string
  value: ChoiceValue
}

/** What is chosen in a filter: empty for nothing; a text or a single choice is its only entry. */
export type Chosen = ChoiceValue[]

/** The filter in a column's heading: `options` to choose from, a `text`, or a `panel` of its own. */
export interface ColumnFilter {
  options?: MaybeRefOrGetter<readonly Choice[]>
  /** One option at most; it filters at once. */
  single?: boolean
  /** A field narrows the options. */
  searchable?: boolean
  /** A text that the cells must contain. */
  text?: boolean
  /** Takes `FilterPanelProps` and `panelProps`, tells `FilterPanelEvents`. */
  panel?: Component
  panelProps?: object
  /** For whoever resets the list: forgets what the panel keeps of this column on the screen at `path`. */
  forget?: (path: string, field: string) => void
}

export interface FilterPanelProps {
  field: string
  /** What the list is filtered by now. */
  chosen: Chosen
}

export interface FilterPanelEvents {
  choose: [chosen: Chosen]
  close: []
}

export interface Sorting {
  field: string
  order: 'asc' | 'desc'
}

/** The state of the headings. The grid shows it and asks for changes; whoever owns it brings the rows that fit. */
export interface GridHeaders {
  /** By field. */
  readonly chosen: Readonly<Record<string, Chosen | undefined>>
  readonly sorting?: Sorting
  filter(field: string, chosen: Chosen): unknown
  /** Without it, the grid sorts the rows that it has. */
  sort?(sorting: Sorting | undefined): unknown
}

/** Columns that are loaded, and whose widths are kept. */
export interface ColumnSource<Row, Extra extends string = 'actions'> {
  readonly columns: readonly GridColumn<Row, Extra>[]
  /** There are none: their load came to nothing. */
  readonly failed?: boolean | string
  readonly headers?: GridHeaders
  reload?(): unknown
  resize?(field: string, width: number): unknown
}

/** What the grid reads of a list. */
export interface GridList<Row> {
  readonly rows: readonly Row[]
  readonly page?: number
  readonly size?: number
  /** Rows on all pages. */
  readonly total?: number
  /** Changes together with the rows when they are another page or another search; stays when they are loaded again. */
  readonly view?: unknown
  /** What was searched for: stays over its pages. */
  readonly searched?: unknown
  /** The rows have come by a refresh: their ticks stay. */
  readonly isRefreshed?: boolean
  readonly loading?: boolean
  readonly failed?: boolean | string
  reload?(): unknown
  /** For loads that nobody asked for. A list without it never loads behind what the user does in it. */
  refresh?(): unknown
}

/** Tells choices apart, whatever their values are made of. */
export const choiceKey = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))
