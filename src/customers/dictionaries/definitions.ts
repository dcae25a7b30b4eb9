import type { FormRules } from 'element-plus'
import { lengthBetween, required } from '@/core/helpers/texts'
import { dictTypes } from '../choices'

/** In what the tables of the dictionaries differ. */
interface Definition {
  /** Searched, and shown in pages of ten; others show so many entries at once. */
  size: number | 'paged'
  /** Of a paged one. */
  pageSize?: number
  /** Without it, entries are only switched on and off. */
  upkeep?: {
    addTitle: string
    /** Without it, entries keep their names. */
    editTitle?: string
    rules: FormRules
    /** True stands for the service's own words. */
    deletedText?: string | true
    /** Asked before an entry goes that customers may name. */
    deleteQuestion?: string
    /** Said to whoever deletes the last entry, which then stays. */
    lastOneText?: string
  }
}

export const sortRule = {
  pattern: /^[1-9]\d{0,3}$/,
  message: '必须为数字值,最大4位数',
  transform: (sort: unknown) => String(sort ?? ''),
}

const namedRules = (emptyText: string): FormRules => ({
  dictName: [
    required(emptyText),
    { pattern: /^[\dA-Za-z\u4e00-\u9fa5]+$/, message: '不允许输入空格等特殊符号' },
    lengthBetween(2, 30),
  ],
  sort: { ...sortRule, required: true },
})

const reasons = (addTitle: string, name: string): Definition => ({
  size: 1000,
  upkeep: {
    addTitle,
    rules: namedRules('无效类型不能为空'),
    deletedText: '成功',
    lastOneText: `至少保留一种${name}`,
  },
})

const siteDeletion = '可能有客资选了该门店。确定删除吗？如不再使用，也可以关闭“是否启用”。'

export const definitions = {
  [dictTypes.shotType]: { size: 100 } as Definition,
  [dictTypes.site]: {
    size: 'paged',
    upkeep: {
      addTitle: '添加门店',
      editTitle: '编辑门店',
      rules: { dictName: required('请输入名称') },
      deleteQuestion: siteDeletion,
    },
  } as Definition,
  [dictTypes.invalid]: reasons('创建无效类型', '无效原因'),
  [dictTypes.lost]: reasons('创建流失原因', '流失原因'),
  [dictTypes.undecided]: reasons('创建到店未定原因', '到店未定原因'),
}

export type TableType = keyof typeof definitions

/** The points where another store takes orders, which the operator keeps. */
export const pointsElsewhere: Definition = {
  size: 'paged',
  pageSize: 5,
  upkeep: {
    addTitle: '添加',
    editTitle: '编辑',
    rules: namedRules('请输入名称'),
    deleteQuestion: siteDeletion,
    deletedText: true,
  },
}
