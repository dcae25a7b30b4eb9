import { onScopeDispose, reactive } from 'vue'
import { toast } from '@/core/feedback'
import { isMobileNumber } from '@/core/helpers/texts'
import { requestCode } from './signIn.api'

const seconds = 60
const firstText = '获取验证码'

/** The button that asks for a text-message code; all forms share it and its countdown. */
export function useCodeButton() {
  const state = reactive({ text: firstText, mayAsk: true, count: seconds })
  let timer: ReturnType<typeof setInterval> | undefined

  function stop(text: string) {
    clearInterval(timer)
    Object.assign(state, { text, mayAsk: true, count: seconds })
  }

  function countDown() {
    Object.assign(state, { text: `${seconds}s`, mayAsk: false, count: seconds })
    timer = setInterval(() => {
      state.count--
      if (state.count < 0) stop('重新发送')
      else state.text = `${state.count}s`
    }, 1000)
  }

  async function sendCode(phone: string) {
    if (!state.mayAsk) return
    if (!phone) return void toast.warning('请输入手机号')
    if (!isMobileNumber(phone)) return void toast.warning('手机格式不正确')
    countDown()
    const result = await requestCode(phone)
    if (!result.ok && result.why === 'failed') stop(firstText) // it never left: no reason to wait
  }

  const reset = () => stop(firstText)
  onScopeDispose(() => clearInterval(timer))
  return { state, sendCode, reset }
}

export type CodeButton = ReturnType<typeof useCodeButton>
