import type { Studio } from '../../kernel/records'
import { clerkStates } from './records'

/** Whose account this is, disabled people included. */
export const accountHolder = ({ collection }: Studio, account: string | undefined) =>
  account ? collection('clerks').where({ account, isDel: 0 })[0] : undefined

/** Who can sign in with an account. */
export const whoSignsInWith = ({ collection }: Studio, account: string | undefined) =>
  account ? collection('clerks').where({ account, status: clerkStates.atWork })[0] : undefined
