import { atWork } from '../common/organisation/presence'
import type { Clerk } from '../common/organisation/records'
import type { Studio } from '../kernel/records'
import { crmSetupOf } from './crmSetup'

export const crmDictTypes = { shotType: 1, site: 2, invalid: 3, lost: 4, level: 5, undecided: 6 } as const

export interface CrmDict {
  id: number
  storeId: number
  type: number
  dictName: string
  /** Of shot types: what the forms react to, and the kind of service of their orders. */
  dictCode?: string
  serviceType?: number
  sort: number
  status: number
}

/** Other channels come with the service. */
export const ownChannel = 1

/** Where customers come from: big classes, and below them the channels. */
export interface Channel {
  id: number
  storeId: number
  parentId: number
  channelName: string
  sort: number | ''
  status: number
  /** `ownChannel`: the store's own. */
  channelType: number
  /** Who is the developer of its customers; 0 nobody. */
  exploiterId: number
}

/** Whether new customers can come through it: a big class can't be chosen, and closes its channels with itself. */
export const isOpenChannel = ({ collection }: Studio, channel: Readonly<Channel> | undefined): channel is Channel =>
  channel?.status === 1 && collection('channels').find(channel.parentId)?.status === 1

/** To whom a channel's new customers are credited; 0 where it names nobody who is at work. */
export const developerOf = (studio: Studio, channelId: unknown) =>
  atWork(studio, studio.collection('channels').find(channelId)?.exploiterId)?.id ?? 0

/** How a call or a chat went. */
export interface CommunicateState {
  id: number
  storeId: number
  communicateName: string
  backgroundColor: string
  /** 1 phone, 2 WeChat. */
  communicateType: number
  status: number
  /** 0 given, 1 added by the store. */
  sourceType: number
}

/** How keen the customers of a shot type are. */
export interface Intention {
  id: number
  storeId: number
  shotType: number
  intentionDegree: number
  /** The letter, a full stop, the store's description. */
  intentionDescribe: string
  changePeriod: number
  unit: number
  followDay: number
  noDateIntention: number
  canBeDelete: number
  createTime: string
  /** The day up to which its period has had effect. */
  countedOn?: string
}

/** The colours of the customers in a state; of several that apply, the first in order counts. */
export interface CrmColor {
  id: number
  storeId: number
  /** Or the letter of an intention class. */
  useType: 'overdue' | 'today' | 'sentBack' | 'new' | 'A' | 'B' | 'C' | 'D' | 'E' | 'F'
  useTypeName: string
  sort: number
  backdropColor: string | null
  fontColor: string | null
  useTypeNameColor: string | null
  status: number
}

/** The crew of a home visit; an id is empty where the post isn't staffed. */
export interface DoorTeam extends Record<`${DoorPost}Id`, number | ''> {
  id: number
  storeId: number
  teamName: string
  isUsing: number
}
type DoorPost = 'photographer' | 'dresser' | 'guidance' | 'beginner' | 'select' | 'refiner' | 'designer'

/** Whether the customers' pages show this person of the store no whole phone. */
export const hidesPhonesFrom = (studio: Studio, clerk: Readonly<Clerk> | undefined, storeId: number) =>
  crmSetupOf(studio, storeId).isMobileHidden && clerk?.isRead === 0

declare module '../kernel/records' {
  interface RecordKinds {
    crmDicts: CrmDict
    channels: Channel
    communicateStates: CommunicateState
    intentions: Intention
    crmColors: CrmColor
    doorTeams: DoorTeam
  }
}
