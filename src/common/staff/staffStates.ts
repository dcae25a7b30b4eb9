import { codeTable } from '@/core/blocks'

/** Whether somebody works here: who is disabled can't sign in, and isn't offered for anything new. */
export const staffStates = codeTable({
  atWork: { code: '1', text: '正常', color: 'primary' },
  disabled: { code: '0', text: '禁用', color: 'danger' },
})
