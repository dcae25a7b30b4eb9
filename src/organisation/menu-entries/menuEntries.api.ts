import { storeApi } from '@/common/apis'

/** All fields are saved whatever the type, also those that the form hides for it. */
export interface EntryForm {
  type: number
  name: string
  /** 0 at the top; empty while none is chosen. */
  parentId: number | ''
  url: string
  perms: string
  sort: number
  icon: string
  /** Of a button: what its flag ends with. */
  idName: string
  /** Of a page: what the flags of its buttons begin with. */
  className: string
}

/** An entry that others can stand below. */
export interface ParentEntry {
  menuId: number
  name: string
  list?: ParentEntry[] | null
}

export const loadParents = () => storeApi.anyCode.get<ParentEntry[] | null>('/sorvane/permission/findMenuList')
/** The path ends in 1 whatever the entry's type. */
export const loadEntry = (id: number) =>
  storeApi.anyCode.get<{ model: { [Field in keyof EntryForm]?: EntryForm[Field] | null } }>(
    `sorvane/permission/edit/${id}/1`,
  )
export const addEntry = (form: EntryForm) => storeApi.post('/sorvane/permission', form)
export const updateEntry = (menuId: number, form: EntryForm) =>
  storeApi.put(`sorvane/permission/${menuId}`, { menuId, ...form })
