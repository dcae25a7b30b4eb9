import { crmApi, marketingExports } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'

/** The posts of a team: the fields of its member, and the list of the staff who can hold it. */
export const teamPosts = [
  { label: '摄影师', id: 'photographerId', name: 'photographer', staff: 'photographerUsers' },
  { label: '化妆师', id: 'dresserId', name: 'dresser', staff: 'dresserUsers' },
  { label: '引导师', id: 'guidanceId', name: 'guidance', staff: 'guidanceUsers' },
  { label: '初修师', id: 'beginnerId', name: 'beginner', staff: 'beginnerUsers' },
  { label: '选片师', id: 'selectId', name: 'selectner', staff: 'selecterUsers' },
  { label: '精修师', id: 'refinerId', name: 'refiner', staff: 'refinerUsers' },
  { label: '设计师', id: 'designerId', name: 'designer', staff: 'designerUsers' },
] as const
export type TeamPost = (typeof teamPosts)[number]

export type DoorTeam = { id?: number; teamName: string; isUsing?: number } & Partial<
  Record<TeamPost['id'], number | string | null> & Record<TeamPost['name'], string | null>
>

export interface TeamQuery {
  /** Part of the name of a team or of a member. */
  messageName: string
}

export const loadTeams = (query: TeamQuery & PageRequest) => crmApi.post<Page<DoorTeam>>('/doorTeam/list', query)
/** A notice about somebody who is in a team already; empty otherwise. */
export const checkMember = (clerkId: number | string) => crmApi.get<string | null>(`/doorTeam/get/${clerkId}`)
export const saveTeam = (team: DoorTeam) => crmApi.post('/doorTeam/save', team)
export const removeTeam = ({ id }: DoorTeam) => crmApi.del(`/doorTeam/${id}`)
/** Unsigned, and with its search text even where that is empty. */
export const exportTeams = (query: TeamQuery) =>
  marketingExports.post<Blob>('crm/doorTeam/export', query, { responseType: 'blob' })
