import type { FormInstance } from 'element-plus'
import { computed, reactive, ref, type Ref } from 'vue'
import { useLatest } from '@/core/blocks'
import { desktopHost } from '@/core/host'
import { findLastStore, signIn, signInTypes, type LastStore, type SignInRequest } from './signIn.api'
import { useEntry } from './useEntry'
import { useRememberedAccount } from './useRememberedAccount'

const blank = (): SignInRequest => ({
  sorvaneStudioVersion: '',
  device: '',
  username: '',
  password: '',
  type: signInTypes.password,
  identity: 1,
  code: '',
  isLoginLastStore: false,
})

const noStore: LastStore = { storeId: '', storeName: '-' }

/** What the servers want to know of the client. */
async function clientFields() {
  const host = desktopHost()
  if (!host) return { sorvaneStudioVersion: navigator.userAgent.toLowerCase(), device: '' }
  return { sorvaneStudioVersion: host.version, device: await host.hardwareAddress().catch(() => '') }
}

/** Sign-in by account: with its password, or with a code that comes by text message. */
export function useSignInForm(control: Readonly<Ref<FormInstance | null>>) {
  const form = reactive(blank())
  const busy = ref(false)
  const { enter, explain } = useEntry()
  const { remembers, keepsPassword, recall, remember } = useRememberedAccount(form)

  async function send(own: Partial<SignInRequest>) {
    const request = { ...form, ...(await clientFields()), ...own }
    if (!(await control.value?.validate().catch(() => false))) return undefined
    const result = await signIn(request)
    if (result.ok) return result.data
    explain(result)
    return undefined
  }

  async function signInByPassword() {
    const user = await send({ type: signInTypes.password, code: '' })
    if (user) await enter(user, 'password', form.isLoginLastStore ? '/home' : '/storeChoice')
  }

  async function signInByCode() {
    const user = await send({ type: signInTypes.textMessage, password: '' })
    if (user) await enter(user, 'textMessage', '/')
  }

  async function submit(kind: keyof typeof signInTypes) {
    if (busy.value) return
    busy.value = true
    if (kind === 'password') remember()
    await (kind === 'password' ? signInByPassword() : signInByCode()).finally(() => {
      busy.value = false
    })
  }

  const lastStore = ref(noStore)
  const hasNoLastStore = computed(() => !lastStore.value.storeId)
  const latest = useLatest()
  async function offerLastStore() {
    if (!form.username) return offer(noStore)
    const result = await latest(findLastStore(form))
    if (result) offer((result.ok && result.data) || noStore)
  }
  function offer(store: LastStore) {
    lastStore.value = store
    if (!store.storeId) form.isLoginLastStore = false
  }

  function clear() {
    Object.assign(form, blank())
    offer(noStore)
    control.value?.clearValidate()
  }

  recall()
  void offerLastStore()

  return {
    form,
    busy,
    remembers,
    keepsPassword,
    lastStore,
    hasNoLastStore,
    submit,
    offerLastStore,
    clear,
  }
}
