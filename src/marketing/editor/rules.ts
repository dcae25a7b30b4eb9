import type { FormRules } from 'element-plus'
import { required } from '@/core/helpers/texts'

/** Of the fields that all activities share. */
export const commonRules: FormRules = {
  storeName: required('请输入门店名称'),
  storeAddress: required('请输入门店地址'),
  storePhone: [required('请输入电话号码'), { pattern: /^\w{7,12}$/, message: '请输入正确电话号码', trigger: 'blur' }],
  shareTitle: required('请输入分享标题'),
  activityStime: required('请选择活动时间', 'change'),
}

export const oneOrMore = (message: string) => ({
  type: 'array' as const,
  required: true,
  min: 1,
  message,
  trigger: 'change',
})

export const customerPhone = [required('请输入手机号'), { len: 11, message: '请输入正确的手机号', trigger: 'blur' }]
