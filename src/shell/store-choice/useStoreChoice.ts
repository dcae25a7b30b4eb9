import { computed, ref, shallowRef } from 'vue'
import { useRouter } from 'vue-router'
import { links } from '@/common/links'
import { isStoreUser, signedInUser } from '@/common/session'
import { codeTable, type CodeOf } from '@/core/blocks'
import { notSent } from '@/core/request'
import { useTabStore } from '@/core/router/tabs'
import { mayEndImports } from '../frame/header/account/runningImports'
import { endSession } from '../session/endSession'
import { clearWorkplace } from '../session/interruption'
import { keepSession } from '../session/keepSession'
import { openStoreSession } from '../session/openStoreSession'
import { loadEnterables, type Enterable } from './storeChoice.api'

export const categories = codeTable({
  enterprises: { code: '0', text: '企业' },
  photography: { code: '1', text: '摄影' },
  dresses: { code: '2', text: '礼服' },
  weddings: { code: '3', text: '婚庆' },
})

/** What the signed-in account may enter: store groups and stores. */
export function useStoreChoice() {
  const router = useRouter()
  const userInfo = signedInUser()
  const groupList = shallowRef<Enterable[]>([])
  const storeList = shallowRef<Enterable[]>([])
  const loading = ref(false)
  const failed = ref(false)
  /** The store that is being entered. */
  const entering = ref<number>()

  /** 1: by category. */
  const isGrouped = ref(0)
  const category = ref<CodeOf<typeof categories>>(categories.codes.enterprises)
  const shows = (name: keyof typeof categories.codes) => !isGrouped.value || categories.is(category.value, name)
  const groups = computed(() => (shows('enterprises') ? groupList.value : []))
  const stores = computed(() => (shows('photography') ? storeList.value : []))

  async function load() {
    loading.value = true
    const result = await loadEnterables()
    loading.value = false
    failed.value = !result.ok
    if (!result.ok) return
    groupList.value = result.data?.groupList ?? []
    storeList.value = result.data?.storeList ?? []
    // whoever has no enterprise yet founds one from there
    if (!isStoreUser() && !groupList.value.length && !storeList.value.length) await router.replace('/home')
  }

  async function enterStore({ id }: Enterable) {
    if (entering.value !== undefined) return
    entering.value = id
    // "back" leads here too: from the screens of the same store, whose imports go on, or of another one
    const comesBack = String(id) === String(userInfo.storeId)
    const mayEnter = comesBack || (await mayEndImports())
    const result = mayEnter ? await openStoreSession(userInfo, id) : notSent
    if (result.ok) {
      if (comesBack) useTabStore().tabs = []
      else await clearWorkplace()
      keepSession(result.data, 'storeChoice')
      await router.push('/home')
    }
    entering.value = undefined
  }

  const enterGroup = () => router.push(links.groupFigures)
  async function leave() {
    if (!(await mayEndImports())) return
    await endSession()
    await router.push({ name: 'login' })
  }

  void load()
  return { groups, stores, loading, failed, entering, isGrouped, category, load, enterStore, enterGroup, leave }
}
