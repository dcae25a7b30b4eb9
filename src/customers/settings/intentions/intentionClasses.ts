import { codeTable } from '@/core/blocks'
import type { Intention } from '../../choices'

export const periodUnits = codeTable([
  { code: 1, text: '日' },
  { code: 2, text: '周' },
  { code: 3, text: '月' },
  { code: 4, text: '年' },
])

/** Values of `canBeDelete`. */
export const origins = { given: 0, own: 1, deleted: 2 } as const

/** An intention class as it is edited. */
export interface IntentionClass extends Pick<Intention, 'id' | 'unit' | 'noDateIntention' | 'canBeDelete'> {
  /** Or the label of the class of those without a date. */
  letter: string
  description: string
  changePeriod: number | ''
  followDay: number | ''
}

export type SentClass = Omit<IntentionClass, 'letter' | 'description'> &
  Pick<Intention, 'intentionDescribe' | 'shotType'>

const wedding = { reference: '距离婚期', noDate: '无婚期' }
const baby = { reference: '距离宝宝出生', noDate: '无出生日期' }
const wordings: Partial<Record<string, typeof wedding>> = {
  WEDDINGPHOTO: wedding,
  FORMALDRESS: wedding,
  CHILDPHOTO: baby,
  BABYPHOTO: baby,
  PREGNANTPHOTO: { reference: '距离预产期', noDate: '无 预产期' },
  PORTRAITPHOTO: { ...baby, reference: '距离出生' },
}
/** What the date is called by which the customers of a shot type are classed. */
export const wordingOf = (dictCode = '') => wordings[dictCode] ?? { ...baby, reference: '' }

const blank = {
  id: '',
  changePeriod: 0,
  followDay: 0,
  unit: 1,
  noDateIntention: 0,
  canBeDelete: origins.given,
} as const

/** The stored classes, and last the one without a date, stored or not. */
export function readClasses(stored: Intention[], dictCode?: string): IntentionClass[] {
  const classes = stored.map(
    // what the service numbers and dates itself doesn't go back, all else does
    ({ intentionDescribe, createTime: _time, intentionDegree: _number, storeId: _store, unit, ...fields }) => {
      const [letter = '', ...rest] = (intentionDescribe ?? '').split('.')
      const description = rest.length ? rest.join('.') : letter
      return { ...fields, letter, description, unit: unit || 1 }
    },
  )
  const noDate = classes.find(({ noDateIntention }) => noDateIntention) ?? {
    ...blank,
    description: '',
    noDateIntention: 1,
  }
  return [
    ...classes.filter(({ noDateIntention }) => !noDateIntention),
    { ...noDate, letter: wordingOf(dictCode).noDate },
  ]
}

/** Given classes may have no id yet. A new one has no key: its letter may be a colleague's new one, too. */
export const keyOf = ({ id, letter, noDateIntention, canBeDelete }: Partial<IntentionClass>) =>
  noDateIntention ? 'noDate' : id || (canBeDelete === origins.given ? letter : '')

export const isLettered = ({ noDateIntention, canBeDelete }: IntentionClass) =>
  noDateIntention === 0 && canBeDelete !== origins.deleted

export function classAfter({ letter: last, unit }: IntentionClass): IntentionClass {
  const letter = String.fromCharCode(last.charCodeAt(0) + 1)
  return { ...blank, letter, description: letter, unit, canBeDelete: origins.own }
}

const isNew = ({ id, canBeDelete }: IntentionClass) => !id && canBeDelete === origins.own

/**
 * Stored classes are marked as deleted, never left out. One that is missing here came of the first save of a new class, in
 * which the user has typed on since.
 */
export function withIds(classes: IntentionClass[], stored: Intention[]): IntentionClass[] {
  const missing = readClasses(stored).filter(({ id }) => id && !classes.some((one) => one.id === id))
  const idOf = (own: IntentionClass) => missing.find(({ letter }) => letter === own.letter)?.id
  return classes.map((one) => (isNew(one) ? { ...one, id: idOf(one) ?? '' } : one))
}

const isCount = (value: unknown) => /^\d*$/.test(String(value ?? ''))

export function objectionTo(classes: IntentionClass[]): string | undefined {
  for (const { changePeriod, followDay } of classes) {
    if (!isCount(changePeriod)) return '转换周期为大于0的整数'
    if (!isCount(followDay)) return '跟进次数为大于0的整数'
  }
  const shown = classes.filter(isLettered)
  const isTaken = (own: IntentionClass) => shown.some((other) => other !== own && other.letter === own.letter)
  const doubled = shown.find((one) => isNew(one) && isTaken(one))
  return doubled && `有两个${doubled.letter}类，请删除其中一个`
}

/** Given classes may never have been stored: left out, what was typed in them would be lost. */
export const classesToSend = (classes: IntentionClass[], shotType: number): SentClass[] =>
  classes
    .filter(
      ({ id, canBeDelete, noDateIntention, followDay }) =>
        id || (noDateIntention ? followDay : canBeDelete !== origins.deleted),
    )
    .map(({ letter, description, ...fields }) => ({
      ...fields,
      intentionDescribe: `${letter}.${description}`,
      shotType,
    }))
