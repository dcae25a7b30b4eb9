import { onScopeDispose, shallowRef } from 'vue'
import { userInfo } from '@/common/session'
import { settings } from '@/core/settings'
import type { ChatLine } from '../line'
import { openLine } from '../openLine'
import { openTalk, type Talk } from '../openTalk'
import { staffProgram } from './staffProgram'

interface StaffChat {
  line: ChatLine
  /** Its texts since the client was opened, with what was fetched of earlier days. */
  talk: Talk
}

/** The user's chat with the customer service, whatever screen is shown. */
export const staffChat = shallowRef<StaffChat>()

const fullAddress = (address: string) => new URL(address, location.href).href

/** Keeps the chat connected while the user is signed in; the next one begins a chat of their own. */
export function useStaffChat() {
  const { easeToken, clerkId } = userInfo() ?? {}
  if (!easeToken || !settings.staffChatScript) return
  const service = {
    script: fullAddress(settings.staffChatScript),
    xmppURL: settings.staffChatSocket,
    apiURL: settings.staffChatApi,
    appkey: settings.staffChatKey,
    Host: settings.staffChatHost,
  }
  const line = openLine(staffProgram, [service, String(easeToken)], (text) => talk.add(text))
  // whoever serves the user may be named later, or change
  const talk = openTalk(line, `staff ${clerkId}`, 'service', () => String(userInfo()?.service?.serverId))
  staffChat.value = { line, talk }
  onScopeDispose(() => {
    line.close()
    staffChat.value = undefined
  })
}
