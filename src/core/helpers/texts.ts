// The point stands apart: amounts keep it.
const marks = /[\s!-,/:-@[-^`{-~·‘’“”…、。《》【】！（），：；？￥]/g

/** A text without blanks and punctuation; "-", "_" and the point stay. */
export const withoutMarksButPoint = (text: string) => text.replace(marks, '')

/** A text without blanks and punctuation; "-" and "_" stay. */
export const withoutMarks = (text: string) => withoutMarksButPoint(text).replaceAll('.', '')

/** Of the mainland. */
export const isMobileNumber = (text: string) => /^1[3-9]\d{9}$/.test(text)
/** Of the mainland or of Taiwan. */
export const isPhone = (text: string) => isMobileNumber(text) || /^09\d{8}$/.test(text)
/**
 * Whoever may not read phones gets them with stars for digits: 137****3804. Nothing sends one back, and none can be looked
 * for. A `PhoneField` has stars only as long as nobody types in it.
 */
export const isMaskedPhone = (text: string | null | undefined) => /^\+?\d[\d -]*\*{3,}[\d -]*$/.test(text ?? '')
/** What of a phone can be looked for, or stand in a new record: one with stars has to be typed. */
export const readablePhone = (phone: string | null | undefined) => (isMaskedPhone(phone) ? '' : (phone ?? ''))
/** Whether a phone that was typed, as its owner has read it out, can be the one that is shown with stars. */
export function fitsMaskedPhone(phone: string, masked: string) {
  const [start, end] = [/^[^*]*/, /[^*]*$/].map((part) => part.exec(masked)![0]) as [string, string]
  return isPhone(phone) && phone.startsWith(start) && phone.endsWith(end)
}
/** Up to ten letters, digits and Chinese characters. */
export const isShortName = (text: string) => /^[\dA-Za-z\u4e00-\u9fa5]{1,10}$/.test(text)

type Trigger = 'blur' | 'change'
/** A range whose ends are empty is so, too. */
const isBlank = (value: unknown) => [value].flat().every((part) => !String(part ?? '').trim())

/** The rule of a field that may not stay empty; blanks are no text. */
export const required = (message: string, trigger: Trigger | Trigger[] = 'blur') => ({
  required: true,
  validator: (_rule: unknown, value: unknown) => !isBlank(value),
  message,
  trigger,
})

/** The rule of a text's length. */
export const lengthBetween = (min: number, max: number, message = `长度在 ${min} 到 ${max} 个字符`) => ({
  min,
  max,
  message,
})

/** A rule's `validator` for fields whose whole text has to have a form. */
const validator =
  (form: RegExp, message: string) => (_rule: unknown, value: unknown, callback: (error?: Error) => void) =>
    form.test(String(value ?? '')) ? callback() : callback(new Error(message))

export const validateMoney = validator(/^\d+(\.\d{1,2})?$/, '请正确输入金额格式（最多两位小数）')
export const validateNonNegativeInteger = validator(/^\d+$/, '请输入非负整数')
export const validateNoSpecialChars = validator(/^[^!#$%&'()*+/:;<=>@\\^_`{|}~]+$/, '不能输入特殊字符')

/** The addresses of pictures in a record's text, which joins them with "," or ";". */
export const addressesIn = (joined: string | null | undefined) => (joined ?? '').split(/[,;]/).filter(Boolean)

/** The texts of a list that a record keeps as JSON; an unreadable one is empty. */
export function listIn(json: string | null | undefined): string[] {
  try {
    const list: unknown = JSON.parse(json || '[]')
    return Array.isArray(list) ? list.map((entry) => String(entry ?? '')) : []
  } catch {
    return []
  }
}
