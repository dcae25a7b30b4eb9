import { config, disableAutoUnmount } from '@vue/test-utils'
import './patience'
import 'fake-indexeddb/auto'
import { beforeEach, vi } from 'vitest'
import { erpColumns } from '@/common/columns/erpColumns'
import { pageSizes } from '@/common/columns/pageSizes'
import { keepListsWith } from '@/core/keptLists'
import { installKit } from '@/core/kit'
import { makeWay } from '@/core/nextUser'
import { onSessionGone } from '@/core/request/replies'
import { defaultSettings, settings } from '@/core/settings'
import './clock'
import { forgetWhatWasEmitted } from './emitted'
import { newLockManager } from './locks'

// Test files share the page and what they import. Each finds what a new page has, and nothing that the one before it left or
// stood in for.
vi.restoreAllMocks()
vi.clearAllMocks() // they would keep what they were called on
vi.unstubAllGlobals()
vi.useRealTimers()
makeWay()
for (const store of [localStorage, sessionStorage]) store.clear()
history.replaceState(null, '', '/')
document.body.replaceChildren()
document.body.removeAttribute('class')
Reflect.deleteProperty(globalThis, 'desktopHost')
Object.assign(settings, defaultSettings)
keepListsWith({ columns: erpColumns, pageSizes })
onSessionGone(() => {})
config.global.plugins = [{ install: installKit }]
// Each says for itself whether it wants its components unmounted.
disableAutoUnmount()
// The developer tools that aren't there would keep every page that a test has opened.
Object.assign(window, { __VUE_DEVTOOLS_PLUGINS__: { push() {} } })
// Whatever floats asks elements for their names, and happy-dom would write out all that is in them.
Element.prototype.toString = () => '[object Element]'
// A download leaves the page where it is. happy-dom would go to the file, and no later request had a sound address.
HTMLAnchorElement.prototype.click = function () {
  if (!this.hasAttribute('download')) HTMLElement.prototype.click.call(this)
}
beforeEach(forgetWhatWasEmitted)
// Forms would print every rule that a test breaks on purpose.
Object.assign(globalThis, { ASYNC_VALIDATOR_NO_WARNING: 1 })
Object.defineProperty(navigator, 'locks', { value: newLockManager(), configurable: true })
// Any file is a picture here.
Object.assign(globalThis, { createImageBitmap: () => Promise.resolve({ close() {} }) })
// What a page does when it has nothing else to do isn't what a test is about.
Object.assign(globalThis, { requestIdleCallback: () => 0 })
