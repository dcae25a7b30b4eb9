import 'element-plus/dist/index.css'
import '@/core/styles/theme.css'
import '@/core/styles/base.css'
import '@/core/styles/utilities.css'
import { createPinia } from 'pinia'
import { createApp, type Component } from 'vue'
import { createRouter, createWebHashHistory } from 'vue-router'
import { erpColumns } from '@/common/columns/erpColumns'
import { pageSizes } from '@/common/columns/pageSizes'
import { storedUser, type UserInfo } from '@/common/session'
import { keepListsWith } from '@/core/keptLists'
import { installKit } from '@/core/kit'
import { sessionToken, storedRights } from '@/core/session'
import { loadSettings } from '@/core/settings'
import WidgetsPage from './WidgetsPage.vue'

await loadSettings()
keepListsWith({ columns: erpColumns, pageSizes })
// Journeys have signed somebody in; whoever looks at a widget while working on it has not.
if (import.meta.env.DEV) {
  const session = await fetch('/demo-session')
  const { user, authPer } = (await session.json()) as { user: UserInfo; authPer: Record<string, number> }
  storedUser.set(user)
  sessionToken.set(user.erpToken)
  storedRights.set(authPer)
}

const demos = import.meta.glob<{ default: Component }>('./*.demo.vue')
const routes = Object.entries(demos).map(([file, component]) => {
  const name = file.slice('./'.length, -'.demo.vue'.length)
  return { name, path: `/${name}`, component, meta: { scrollPosition: { x: 0, y: 0 } } }
})

createApp(WidgetsPage)
  .use(createPinia())
  .use({ install: installKit })
  .use(
    createRouter({
      history: createWebHashHistory(),
      routes: [{ path: '/', component: { render: () => null } }, ...routes],
    }),
  )
  .mount('#app')
