import { onScopeDispose, reactive } from 'vue'
import { toast } from '@/core/feedback'
import { sendMessage } from './signIn.api'

const seconds = 60
const firstText = '获取验证码'
const mobileNumber = /^1[3-9]\d{9}$/

/** The button that asks for a text-message code; all forms share it and its countdown. */
export function useCodeButton() {
  /** `waitingCode`: a code may be asked for. */
  const codeBtn = reactive({ text: firstText, waitingCode: true, count: seconds })
  let timer: ReturnType<typeof setInterval> | undefined

  function stop(text: string) {
    clearInterval(timer)
    Object.assign(codeBtn, { text, waitingCode: true, count: seconds })
  }

  function countDown() {
    Object.assign(codeBtn, { text: `${seconds}s`, waitingCode: false, count: seconds })
    timer = setInterval(() => {
      codeBtn.count--
      if (codeBtn.count < 0) stop('重新发送')
      else codeBtn.text = `${codeBtn.count}s`
    }, 1000)
  }

  async function sendCode(phone: string) {
    if (!codeBtn.waitingCode) return
    if (!phone) return void toast.warning('请输入手机号')
    if (!mobileNumber.test(phone)) return void toast.warning('手机格式不正确')
    countDown()
    const result = await sendMessage(phone)
    if (!result.ok && result.why === 'failed') stop(firstText) // it never left: no reason to wait
  }

  const reset = () => stop(firstText)
  onScopeDispose(() => clearInterval(timer))
  return { codeBtn, sendCode, reset }
}

export type CodeButton = ReturnType<typeof useCodeButton>
