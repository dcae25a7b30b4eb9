import { computed, reactive, ref } from 'vue'
import { useCountdown } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isMobileNumber } from '@/core/helpers/texts'
import { requestCode } from './signIn.api'

const seconds = 60

/** The button that asks for a text-message code; all forms share it and its countdown. */
export function useCodeButton() {
  const wasSent = ref(false)
  // one more, as "0s" is shown too
  const countdown = useCountdown(seconds + 1, () => (wasSent.value = true))
  const state = reactive({
    mayAsk: computed(() => !countdown.left),
    text: computed(() => (countdown.left ? `${countdown.left - 1}s` : wasSent.value ? '重新发送' : '获取验证码')),
  })

  function reset() {
    countdown.stop()
    wasSent.value = false
  }

  async function sendCode(phone: string) {
    if (!state.mayAsk) return
    if (!phone) return void toast.warning('请输入手机号')
    if (!isMobileNumber(phone)) return void toast.warning('手机格式不正确')
    countdown.start()
    const result = await requestCode(phone)
    if (!result.ok && result.why === 'failed') reset() // it never left: no reason to wait
  }

  return { state, sendCode, reset }
}

export type CodeButton = ReturnType<typeof useCodeButton>
