import { useRouter } from 'vue-router'
import { ask } from '@/core/feedback'
import { hasUnsavedWork, mayLeaveWork } from '@/core/unsavedWork'
import { endSession } from '../../../session/endSession'
import { interruptSession, leaveWorkplace } from '../../../session/interruption'
import { stopImports, importsRun, acceptsLosingImports } from './runningImports'

export function useSignOut() {
  const router = useRouter()

  async function showSignIn() {
    await endSession()
    await leaveWorkplace(router)
  }

  /** The session is over, but the user isn't done. */
  const signInAgain = () => (hasUnsavedWork() ? interruptSession(router) : showSignIn())

  async function signOut() {
    const wantsTo = await (importsRun() ? acceptsLosingImports() : ask('确定进行[退出]操作?'))
    if (!wantsTo || !(await mayLeaveWork()) || (importsRun() && !(await stopImports()))) return
    await showSignIn()
  }

  return { signOut, signInAgain }
}
