import { localStore } from '../storage'

/** Hides what the user may not use, by the rules kept from the last sign-in. */
export function addPermissionStyles() {
  const rules = localStore.get('permissionCss')?.replace(/^<style>|<\/style>$/g, '')
  if (!rules) return
  const style = document.createElement('style')
  style.textContent = rules
  document.head.append(style)
}

/** A file dropped beside an upload area must not replace the page. */
export function refuseDroppedFiles() {
  for (const type of ['dragover', 'drop'] as const) {
    document.body.addEventListener(type, (event) => {
      event.preventDefault()
      event.stopPropagation()
    })
  }
}
