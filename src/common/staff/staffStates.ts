import { asTexts, codeTable } from '@/core/blocks'
import * as codes from '@facts/organisation'

/** Whether somebody works here: who is disabled can't sign in, and isn't offered for anything new. */
export const staffStates = codeTable(asTexts(codes.staffStates), {
  atWork: { text: '正常', color: 'primary' },
  disabled: { text: '禁用', color: 'danger' },
})
