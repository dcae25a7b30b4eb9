import type { App, Directive } from 'vue'
import { dialogDrag, drag } from './dragging'
import { fo, focus, inputLimit, Int } from './inputs'
import { preventReClick } from './preventReClick'

const directives = { dialogDrag, drag, fo, focus, 'input-limit': inputLimit, Int, preventReClick }

declare module 'vue' {
  interface GlobalDirectives {
    vDialogDrag: typeof dialogDrag
    vDrag: typeof drag
    vFo: typeof fo
    vFocus: typeof focus
    vInputLimit: typeof inputLimit
    vInt: typeof Int
    vPreventReClick: typeof preventReClick
  }
}

export function installDirectives(app: App) {
  for (const [name, directive] of Object.entries<Directive>(directives)) app.directive(name, directive)
}
