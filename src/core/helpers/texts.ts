// The point stands apart: amounts keep it.
const marks = /[\s!-,/:-@[-^`{-~·‘’“”…、。《》【】！（），：；？￥]/g

/** A text without blanks and punctuation; "-", "_" and the point stay. */
export const withoutMarksButPoint = (text: string) => text.replace(marks, '')

/** A text without blanks and punctuation; "-" and "_" stay. */
export const withoutMarks = (text: string) => withoutMarksButPoint(text).replaceAll('.', '')

/** Empty for a mobile number, else the text without its blanks. */
export const validphone = (text: string) => (/^(1[3-9]\d{9}|09\d{8})$/.test(text) ? '' : text.replace(/\s/g, ''))

export const isvalidPhone = (text: string) => /^1[34578]\d{9}$/.test(text)
export const namenick = (text: string) => /^[\dA-Za-z\u4e00-\u9fa5]{1,10}$/.test(text)
export const telephone = (text: string) => /^\w{7,12}$/.test(text)

/** The rule of a field that may not stay empty. */
export const required = (message: string, trigger: 'blur' | 'change' = 'blur') => ({ required: true, message, trigger })

/** A rule's `validator` for fields whose whole text has to have a form. */
const validator =
  (form: RegExp, message: string) => (_rule: unknown, value: unknown, callback: (error?: Error) => void) =>
    form.test(String(value ?? '')) ? callback() : callback(new Error(message))

export const validateMoney = validator(/^\d+(\.\d{1,2})?$/, '请正确输入金额格式（最多两位小数）')
export const validateNonNegativeInteger = validator(/^\d+$/, '请输入非负整数')
export const validateNoSpecialChars = validator(/^[^!#$%&'()*+/:;<=>@\\^_`{|}~]+$/, '不能输入特殊字符')
