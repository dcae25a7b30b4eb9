import { localStore } from '../storage'

export const isAuth = (code: string) => (localStore.get('permissions') ?? []).includes(code)
