import type { Page, PageRequest } from '@/core/blocks'
import { callApi, get, post, openPlatform } from '@/core/request'
import type { Side } from '../sides'

export interface Role {
  id: number
  name: string
  remark: string
}

const path = 'university/course/role'

export const loadRoles = ({ roleName, pageNum, pageSize }: { roleName: string } & PageRequest<'list'>) =>
  callApi<Page<Role, 'list'>>(
    openPlatform,
    get(`${path}/list`, { page: pageNum, size: pageSize, roleName: encodeURIComponent(roleName) }),
  )
export const loadGrant = (id: number, belongType: Side) =>
  callApi<{ name: string; categoryIds: number[] | null }>(openPlatform, get(`${path}/findById`, { id, belongType }))
export const saveGrant = (id: number, belongType: Side, categoryIds: number[]) =>
  callApi(openPlatform, post(`${path}/edit`, { id, belongType, categoryIds }))
