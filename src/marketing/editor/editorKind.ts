import type { FormRules } from 'element-plus'
import type { LocationQuery } from 'vue-router'
import type { CallResult } from '@/core/request'

/** What the editor knows of every activity. */
export interface Editable {
  id?: number
  activityType: number | string
  shareTitle: string
  bgmType: number | string
  backgroundMusic: string
  /** Of one that is made for a customer. */
  userPhone?: string
  /** What it costs to take part. */
  payPrice?: number | string
  /** Somebody has signed up, at that fee. */
  hasOrder?: boolean
}

/** In what the editor of one kind of activity differs from the others. */
export interface EditorKind<Form extends Editable> {
  /** The query's name for the activity to edit. */
  idKey: 'id' | 'activityId'
  blank: () => Form
  /** Its service may not tell the kind: the link does, or what was read before. */
  read: (id: string, known: { activityType?: unknown }) => Promise<CallResult<Form>>
  /** What a new activity begins with. */
  begin: (query: LocationQuery) => Promise<CallResult<Form>>
  /** The link may say more than which activity is meant. */
  opened?: (form: Form, query: LocationQuery) => void
  rules: FormRules | ((form: Form) => FormRules)
  /** Why the form can't be saved once its rules are met. */
  check: (form: Form) => string | undefined
  /** The form as it is sent, where that isn't the form itself. */
  toSend?: (form: Form) => object
  /** Answers with the activity's id, where the service tells it. */
  send: (sent: object) => Promise<CallResult<{ id?: number } | null>>
  /** Faults of fields are told there alone. */
  isQuiet?: boolean
}
