import { onScopeDispose, shallowRef } from 'vue'
import { userInfo } from '@/common/session'
import { settings } from '@/core/settings'
import { withTexts, type ChatLine, type ChatText } from '../line'
import { openLine } from '../openLine'
import { staffProgram } from './staffProgram'

interface StaffChat {
  line: ChatLine
  /** Since the client was opened, with what was fetched of earlier days. */
  texts: ChatText[]
}

/** The user's chat with the customer service, whatever screen is shown. */
export const staffChat = shallowRef<StaffChat>()

export function addTexts(...more: ChatText[]) {
  if (staffChat.value) staffChat.value = { ...staffChat.value, texts: withTexts(staffChat.value.texts, more) }
}

const fullAddress = (address: string) => new URL(address, location.href).href

/** Keeps the chat connected while the user is signed in; the next one begins a chat of their own. */
export function useStaffChat() {
  const easeToken = userInfo()?.easeToken
  if (!easeToken || !settings.staffChatScript) return
  const service = {
    script: fullAddress(settings.staffChatScript),
    xmppURL: settings.staffChatSocket,
    apiURL: settings.staffChatApi,
    appkey: settings.staffChatKey,
    Host: settings.staffChatHost,
  }
  const line = openLine(staffProgram, [service, easeToken], (text) => addTexts(text))
  staffChat.value = { line, texts: [] }
  onScopeDispose(() => {
    line.close()
    staffChat.value = undefined
  })
}
