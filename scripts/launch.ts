// What the scripts need of the product before they start it.
export { becomeOnlyInstance } from '../host/instance'
export { readSettings } from '../host/settings'
export { findBrowser } from '../host/windows/browser'
export { freePort } from '../host/freePort'
export { prepareFolder } from '../host/startError'
