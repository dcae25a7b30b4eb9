import { atWork } from '../common/organisation/presence'
import type { Clerk } from '../common/organisation/records'
import type { Studio } from '../kernel/records'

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

/** Where customers come from: big classes, and below them the channels. */
export interface Channel {
  id: number
  storeId: number
  parentId: number
  channelName: string
  sort: number | ''
  status: number
  /** 1: the store's own; others come with the service. */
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

export const usualCrmSetup = {
  wykzbzbt: 1,
  wykztpbc: 0,
  ddstxbx: 1,
  zjkztchj: 0,
  msdhyybzbc: 1,
  msdhyytpbc: 0,
  cjsqsjhjrcrm: 1,
  zgsfjsgjkz: 1,
  bjkfr: 1,
  followProcess: 0,
  isMobileHidden: 0,
  kzwxsh: 1,
  blddsh: 0,
  kzgjsjhysh: 0,
  yrghsh: 0,
  isSpouseUnique: 1,
  hideClosedChannels: 0,
  kzdfptx: 1,
  kzzytx: 1,
  cdsftxlrr: 1,
  cdsftxblczg: 1,
  kzjjyqqjttx: null as number | string | null,
  kzyyqtx: 1,
  kzdshtx: 1,
  kzshjgtx: 1,
  kzbztx: 1,
}

/** One per store, with the store's id. */
export type CrmSetup = typeof usualCrmSetup & { id: number }

export const crmSetupOf = ({ collection }: Studio, storeId: number): Readonly<CrmSetup> =>
  collection('crmSetups').find(storeId) ?? { ...usualCrmSetup, id: storeId }

/** Whether the customers' pages show this person of the store no whole phone. */
export const hidesPhonesFrom = (studio: Studio, clerk: Readonly<Clerk> | undefined, storeId: number) =>
  crmSetupOf(studio, storeId).isMobileHidden === 1 && clerk?.isRead === 0

declare module '../kernel/records' {
  interface RecordKinds {
    crmDicts: CrmDict
    channels: Channel
    communicateStates: CommunicateState
    intentions: Intention
    crmColors: CrmColor
    doorTeams: DoorTeam
    crmSetups: CrmSetup
  }
}
