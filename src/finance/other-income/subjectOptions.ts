import type { CascaderOption } from 'element-plus'
import type { FlowCategory } from '@/common/reports'

export const subjectOptions = (subjects: readonly FlowCategory[]): CascaderOption[] =>
  subjects.map(({ id, categoryName, innerCategorys }) => ({
    value: id,
    label: categoryName,
    ...(innerCategorys?.length && { children: subjectOptions(innerCategorys) }),
  }))
