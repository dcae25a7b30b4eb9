import type { FormRules } from 'element-plus'
import { isMaskedPhone, isMobileNumber, isShortName, required } from '@/core/helpers/texts'
import { auditStates, type SignUp } from './signUp'
import type { Correction, Rights } from './signUps.api'

/** In what the list of one activity and that of all differ. */
export interface SignUpRules {
  mayAudit: (rights: Rights) => unknown
  mayCorrect: (rights: Rights) => unknown
  /** Whether 修改 can change the audit, too. */
  canAuditAgain: (signUp: SignUp, rights: Rights) => boolean
  /** Of name and phone in 修改. */
  check?: (correction: Pick<Correction, 'name' | 'phone'>) => string | undefined
  fields?: FormRules
}

export const nameRules = [
  required('请输入姓名'),
  {
    validator: (_: unknown, name: string) => !name || isShortName(name),
    message: '请输入正确姓名',
    trigger: 'blur',
  },
]
export const phoneRule = {
  validator: (_: unknown, phone: string) => !phone || isMobileNumber(phone) || isMaskedPhone(phone),
  message: '请输入正确手机号码',
  trigger: 'blur',
}
export const phoneRules = [required('请输入电话号码'), phoneRule]

export const inOneActivity: SignUpRules = {
  mayAudit: () => true,
  mayCorrect: () => true,
  canAuditAgain: ({ auditStatus }, { auditstatusUpdate }) =>
    auditStates.is(auditStatus, 'valid') || (auditStates.is(auditStatus, 'invalid') && !!auditstatusUpdate),
  check({ name, phone }) {
    if (!name || !phone) return '请输入手机号或名称!'
    return phone.length === 11 ? undefined : '请输入正确的手机号或名称!'
  },
}

export const inAllActivities: SignUpRules = {
  mayAudit: ({ auditstatusCheck }) => auditstatusCheck,
  mayCorrect: ({ auditstatusUpdate }) => auditstatusUpdate,
  canAuditAgain: ({ auditStatus, isEdited }) => !auditStates.is(auditStatus, 'waiting') && !isEdited,
  fields: { name: nameRules, phone: phoneRules },
}
