import { ElMessageBox } from 'element-plus'
import { useRouter } from 'vue-router'
import type { UserInfo } from '@/common/session'
import { toast } from '@/core/feedback'
import { openInPlace, type CallResult } from '@/core/request'
import { settings } from '@/core/settings'
import { endSession } from '../session/endSession'
import { clearWorkplace, findWayBack } from '../session/interruption'
import { keepSession } from '../session/keepSession'
import { refreshPermissions } from '../session/permissions'
import { refusals } from './signIn.api'

type Refusal = Exclude<CallResult<UserInfo>, { ok: true }>

/** How every sign-in ends, whichever road it took. */
export function useEntry() {
  const router = useRouter()

  async function enter(user: UserInfo, road: 'password' | 'textMessage' | 'qrCode', path: string) {
    const back = await findWayBack(user)
    if (back === 'later') return
    if (!back) {
      await clearWorkplace()
      await endSession(user) // that of whoever didn't sign out
    }
    keepSession(back?.session ?? user, road)
    const leaving = router.push(back?.place ?? path)
    void refreshPermissions()
    toast.success('登录成功', { showClose: true, duration: 1000 })
    await leaving
  }

  function explain({ reply, msg }: Refusal) {
    if (reply?.errorCode === refusals.movedToEarlyAccess) return goToEarlyAccess()
    if (msg) toast.error(msg)
  }

  return { enter, explain }
}

function goToEarlyAccess() {
  void ElMessageBox({
    message: '请至抢先版页面登录，页面自动跳转中...',
    center: true,
    showClose: false,
    showConfirmButton: false,
    closeOnClickModal: false,
    closeOnPressEscape: false,
  })
  setTimeout(() => {
    openInPlace(settings.earlyAccessPage)
    ElMessageBox.close() // the client's own window stays, with that page beside it
  }, 1000)
}
