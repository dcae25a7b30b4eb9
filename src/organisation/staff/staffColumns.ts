import { ElAvatar, ElTag } from 'element-plus'
import { h } from 'vue'
import { staffStates } from '@/common/staff'
import type { GridColumn } from '@/core/grid'
import { settings } from '@/core/settings'
import type { StaffMember } from './staff.api'

export const staffPageSizes = [10, 20, 50, 100]
export const staffRowHeight = 48

/** What the staff lists choose their columns from. */
export const staffColumns = {
  avatar: {
    field: 'headUrl',
    title: '头像',
    width: 60,
    align: 'center',
    cell: ({ row }) =>
      h(ElAvatar, { src: row.headUrl || settings.defaultAvatar, size: 36, style: 'vertical-align: middle' }),
  },
  name: { field: 'name', title: '用户名', minWidth: 76 },
  phone: { field: 'account', title: '手机号', minWidth: 108 },
  department: { field: 'departmentName', title: '部门', minWidth: 96 },
  roles: {
    field: 'rolesData',
    title: '角色',
    minWidth: 92,
    formatter: ({ row }) => row.rolesData?.map(({ roleName }) => roleName).join('、') || '暂无角色',
  },
  post: {
    field: 'isManager',
    title: '岗位',
    width: 56,
    formatter: ({ row }) => (row.isManager === 1 ? '主管' : '员工'),
  },
  status: {
    field: 'status',
    title: '状态',
    width: 68,
    cell({ row }) {
      // whoever isn't disabled is at work, whatever code says so
      const state = staffStates.codes[staffStates.is(row.status, 'disabled') ? 'disabled' : 'atWork']
      return h(ElTag, { type: staffStates.color(state), size: 'small', disableTransitions: true }, () =>
        staffStates.text(state),
      )
    },
  },
  created: { field: 'createTime', title: '创建时间', width: 156 },
} satisfies Record<string, GridColumn<StaffMember>>
