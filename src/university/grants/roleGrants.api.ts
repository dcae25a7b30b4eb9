import { openPlatform } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import type { Side } from '../sides'

export interface Role {
  id: number
  name: string
  remark: string
}

const path = 'university/course/role'

export const loadRoles = ({ roleName, pageNum, pageSize }: { roleName: string } & PageRequest<'list'>) =>
  openPlatform.anyCode.get<Page<Role, 'list'>>(`${path}/list`, {
    page: pageNum,
    size: pageSize,
    roleName: encodeURIComponent(roleName),
  })
export const loadGrant = (id: number, belongType: Side) =>
  openPlatform.anyCode.get<{ name: string; categoryIds: number[] | null }>(`${path}/findById`, { id, belongType })
export const saveGrant = (id: number, belongType: Side, categoryIds: number[]) =>
  openPlatform.post(`${path}/edit`, { id, belongType, categoryIds })
