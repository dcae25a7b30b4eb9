import type { FormItemRule } from 'element-plus'
import { isMaskedPhone, isMobileNumber } from '@/core/helpers/texts'

export const sexes = { man: 0, woman: 1 } as const
/** The partner's: it is never stored. */
export const oppositeSex = (sex: unknown) => (Number(sex) === sexes.woman ? sexes.man : sexes.woman)

/** What the man and the woman are called, by what they come for: `personNames.child[sex]`. */
export const personNames = {
  wedding: ['新郎', '新娘'],
  child: ['宝爸', '宝妈'],
  maternity: ['准爸爸', '准妈妈'],
  other: ['男士', '女士'],
} as const
export type Occasion = keyof typeof personNames

/** A mobile number, or nothing. */
export const optionalPhone: FormItemRule = {
  trigger: 'blur',
  validator: (_, phone, done) =>
    done(!phone || isMobileNumber(String(phone)) || isMaskedPhone(String(phone)) ? undefined : '请输入正确的手机号'),
}

export type Code = string | number

/** Each service has its own codes for a baby's sex, and writes its flags as numbers or as texts. */
export type BabyCodes = Record<'boy' | 'girl' | 'no' | 'yes', Code>

export interface Baby {
  babyName: string
  babySex: Code
  isBorn: Code
  babyBirthday: string
  /** Where orders keep the day on which an unborn one is due. */
  childBrith?: string
  isLunar: Code
  isLeapMonth: Code
  babyStature?: string
  babyWeight?: string
}

export const blankBaby = ({ boy, yes, no }: BabyCodes) => ({
  babyName: '',
  babyBirthday: '',
  babySex: boy,
  isBorn: yes,
  isLunar: no,
  isLeapMonth: no,
})
