import { useCodeWait } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isMobileNumber } from '@/core/helpers/texts'
import { requestCode } from './signIn.api'

/** The button that asks for a text-message code; all forms share it and its wait. */
export function useCodeButton() {
  const wait = useCodeWait('s')

  async function sendCode(phone: string) {
    if (!wait.isOver) return
    if (!phone) return void toast.warning('请输入手机号')
    if (!isMobileNumber(phone)) return void toast.warning('手机格式不正确')
    wait.start()
    const result = await requestCode(phone)
    if (!result.ok && result.why === 'failed') wait.reset() // it never left: no reason to wait
  }

  return { wait, sendCode }
}

export type CodeButton = ReturnType<typeof useCodeButton>
