import { desktopHost } from '@/core/host'
import { sessionKey, sessionToken } from '@/core/session'
import { endToken, forgetSession } from './endToken'
import { dropSession } from './keepSession'

/**
 * Signed out is signed out: in all windows, after a breakdown, and for the service, unless the next session goes on with
 * the same token.
 */
export async function endSession(next?: { erpToken: string }) {
  const token = sessionToken.get()
  const key = sessionKey()
  dropSession()
  if (!token || !key) return
  if (token !== next?.erpToken) void endToken(token)
  await forgetSession(key)
}

/** At the start of a window, before anything is shown: the browser may have brought back what had ended. */
export async function dropEndedSession() {
  const key = sessionKey()
  if (
    key &&
    (await desktopHost()
      ?.isEndedSession(key)
      .catch(() => false))
  )
    await endSession()
}
