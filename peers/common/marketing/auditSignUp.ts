import { signUpStates } from '../../../facts/marketing'
import type { Studio } from '../../kernel/records'
import { giveRewards } from './giveRewards'
import type { SignUp } from './signUps'

/** Says whether a sign-up counts. The first word on it can be taken back once. */
export function auditSignUp(studio: Studio, before: Readonly<SignUp>, auditStatus: number) {
  if (before.auditStatus === auditStatus) return before
  const isEdit = before.auditStatus === signUpStates.waiting ? before.isEdit : 1
  const signUp = studio.collection('signUps').patch(before.id, { auditStatus, isEdit })!
  giveRewards(studio, signUp)
  return signUp
}
