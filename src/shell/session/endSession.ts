import { desktopHost } from '@/core/host'
import { sessionToken } from '@/core/session'
import { endToken } from './endToken'
import { dropSession } from './keepSession'

/** Signed out is signed out: for the service, in all windows, and after a breakdown. */
export async function endSession() {
  const token = sessionToken.get()
  dropSession()
  if (token) await endToken(token)
}

/** At the start of a window, before anything is shown: the browser may have brought back what had ended. */
export async function dropEndedSession() {
  const token = sessionToken.get()
  if (
    token &&
    (await desktopHost()
      ?.isEndedSession(token)
      .catch(() => false))
  )
    await endSession()
}
