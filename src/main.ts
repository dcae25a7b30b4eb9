import 'element-plus/dist/index.css'
import './core/styles/theme.css'
import './core/styles/base.css'
import './core/styles/utilities.css'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { areas } from './areas'
import { erpColumns } from './common/columns/erpColumns'
import { pageSizes } from './common/columns/pageSizes'
import { setSiteConfig } from './common/marketing-account/marketingClient'
import { desktopHost } from './core/host'
import { keepListsWith } from './core/keptLists'
import { installKit } from './core/kit'
import { addPermissionStyles, refuseDroppedFiles } from './core/page'
import { onSessionGone } from './core/request/replies'
import { createAppRouter } from './core/router'
import { loadSettings } from './core/settings'
import { guardWindow } from './core/unsavedWork'
import { dropEndedSession } from './shell/session/endSession'
import { followSession, interruptSession } from './shell/session/interruption'

refuseDroppedFiles()
await loadSettings().catch((error) => {
  document.body.textContent = '无法读取安装设置，请检查网络后按 F5 重试。'
  throw error
})
setSiteConfig()
keepListsWith({ columns: erpColumns, pageSizes })
await dropEndedSession()
addPermissionStyles()

const app = createApp(App)
app.use(createPinia())
const router = createAppRouter(areas)
onSessionGone(() => interruptSession(router))
followSession(router)
guardWindow()
app.use({ install: installKit }).use(router)
app.mount('#app')
// not awaited: the first screen's code imports this module, and would wait for it in turn
void router.isReady().then(() => desktopHost()?.send('started'))
