import { localText } from './storage'

/** The user's permission rules as "<style>…</style>". */
export const permissionRules = localText('permissionCss')

const permissionStyles = document.createElement('style')

/** Hides what the user may not use, by the rules kept from the last sign-in; they replace those of an earlier user. */
export function addPermissionStyles() {
  const rules = permissionRules.get()?.replace(/^<style>|<\/style>$/g, '')
  permissionStyles.textContent = rules ?? ''
  if (rules) document.head.append(permissionStyles)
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
