import { useRouter } from 'vue-router'
import { screenPath } from '@/common/links'
import { isStoreUser } from '@/common/session'
import { bus } from '@/core/bus'
import { hasScreen } from '@/core/router'

/** The ways from the home page to other screens. */
export function useEntries() {
  const router = useRouter()
  return {
    /** An entry is offered only where its screen exists. */
    isOffered: (url: string) => hasScreen(router, screenPath(url)),

    /** Whatever the screen shows, the key is called `customerId`. */
    open(url: string, customerId?: number | string) {
      if (!isStoreUser()) return bus.emit('needsEnterprise')
      if (!url) return
      void router.push({ path: screenPath(url), query: customerId === undefined ? {} : { customerId } })
    },
  }
}
