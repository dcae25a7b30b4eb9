import { salesStates, signUpStates } from '../../../facts/marketing'
import type { Studio } from '../../kernel/records'

/** An answer in the form of an activity. */
export interface Entry {
  columnName: string
  columnText: string
}

export const blankSignUp = {
  name: '',
  phone: '',
  /** The sign-up of the friend who invited this one; 0 for nobody. */
  inviterId: 0,
  /** Whose link was followed; a friend's friend comes by the same. */
  clerkId: 0,
  money: 0,
  /** One of `signUpStates`. */
  auditStatus: 0 as number,
  /** One of `salesStates`. */
  salesStatus: salesStates.open as number,
  /** The code on the customer's page by which the store knows an order. */
  salesNum: '',
  note: '',
  /** 1: its audit was changed afterwards, and stays as it is now. */
  isEdit: 0,
  entries: [] as Entry[],
  followUps: [] as { returnMethodId: number; returnResultId: number; content: string; clerkId: number; time: string }[],
  /** What the inviter earned by it; status 1 sent, 0 failed. */
  redPacket: null as { money: number; status: number } | null,
}

/** Somebody who signed up for an activity, or bought through it. */
export type SignUp = typeof blankSignUp & { id: number; storeId: number; activityId: number; createTime: string }

declare module '../../kernel/records' {
  interface RecordKinds {
    signUps: SignUp
  }
}

/** The store has found it invalid. */
export const isStruckOut = ({ auditStatus }: Pick<SignUp, 'auditStatus'>) => auditStatus === signUpStates.invalid

/** What a sign-up adds to every sum, whichever list or report it stands in. */
export const worthOf = (signUp: Pick<SignUp, 'auditStatus' | 'money'>) =>
  isStruckOut(signUp) ? { signUps: 0, money: 0 } : { signUps: 1, money: signUp.money }

/** Who takes part in an activity; whoever was struck out has made room. */
export const participantsIn = ({ collection }: Studio, { id: activityId }: { id: number }) =>
  collection('signUps')
    .where({ activityId })
    .filter((signUp) => !isStruckOut(signUp))

/** The friends who came by somebody's invitation; those who were struck out don't count. */
export const friendsOf = ({ collection }: Studio, { id: inviterId }: Pick<SignUp, 'id'>) =>
  collection('signUps')
    .where({ inviterId })
    .filter((signUp) => !isStruckOut(signUp))

/** 1 for somebody who has an order already. */
export function customerStyleOf({ collection }: Studio, { storeId, phone }: Pick<SignUp, 'storeId' | 'phone'>) {
  const known = collection('customers').where({ storeId, mobile: phone })
  return Number(known.some(({ id: customerId }) => collection('orders').where({ customerId }).length))
}
