import { ref } from 'vue'
import { desktopHost } from '@/core/host'
import { clearSessionStore, localText } from '@/core/storage'
import { interruption } from '../session/interruption'

/** Empty when nothing is remembered. */
export const rememberedAccount = localText('lastUserName')
/** "true" or "false". */
export const rememberTick = localText('lastCheckUser')
/** Earlier releases kept the password here. */
export const leftOverPassword = localText('lastUserPassword')

/**
 * The account of the last sign-in. Its password lies in the protected store of the desktop host and nowhere else; where
 * there is none, only the account is remembered.
 */
export function useRememberedAccount(form: { username: string; password: string }) {
  const host = desktopHost()
  const remembers = ref(false)
  const keepsPassword = ref(false)
  const storeFailed = () => {
    keepsPassword.value = false
  }

  async function fillPassword(account: string | undefined, leftOver: string | undefined) {
    keepsPassword.value = (await host?.hasSecretStore()) ?? false
    if (!host || !account || !keepsPassword.value) return
    if (leftOver) await host.saveSecret(account, leftOver)
    const password = await host.readSecret(account)
    if (password && form.username === account && !form.password) form.password = password
  }

  async function keepPassword(lastAccount: string | undefined) {
    if (!host || !keepsPassword.value) return
    const { username, password } = form
    if (lastAccount && (lastAccount !== username || !remembers.value)) await host.deleteSecret(lastAccount)
    if (remembers.value && username && password) await host.saveSecret(username, password)
  }

  function recall() {
    const account = rememberedAccount.get()
    const leftOver = leftOverPassword.get()
    leftOverPassword.remove()
    if (account) {
      form.username = account
      remembers.value = Boolean(rememberTick.get())
    } else if (interruption.value) {
      form.username = interruption.value.user.account
    } else {
      clearSessionStore()
    }
    void fillPassword(account, leftOver).catch(storeFailed)
  }

  function remember() {
    const lastAccount = rememberedAccount.get()
    rememberedAccount.set(remembers.value ? form.username : '')
    rememberTick.set(String(remembers.value))
    void keepPassword(lastAccount).catch(storeFailed)
  }

  return { remembers, keepsPassword, recall, remember }
}
