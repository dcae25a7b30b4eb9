import { isOperator } from '@/common/roles'
import type { GridColumn } from '@/core/grid'
import type { Learner } from './learners.api'

/** Only the operator's people see others than those of one store. */
export const learnerColumns = (): GridColumn<Learner>[] => [
  { field: 'userName', title: '姓名', width: 120 },
  { field: 'roles', title: '岗位', minWidth: 160 },
  { field: 'account', title: '手机号', width: 130 },
  { field: 'storeName', title: '所属门店', minWidth: 160, visible: isOperator() },
]
