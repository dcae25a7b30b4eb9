import { staffStates } from '../../../facts/organisation'
import type { Studio } from '../../kernel/records'

/** Whose account this is, disabled people included. */
export const accountHolder = ({ collection }: Studio, account: string | undefined) =>
  account ? collection('clerks').where({ account, isDel: 0 })[0] : undefined

/** Who can sign in with an account. */
export const whoSignsInWith = ({ collection }: Studio, account: string | undefined) =>
  account ? collection('clerks').where({ account, status: staffStates.atWork })[0] : undefined
