import { VueWrapper } from '@vue/test-utils'
import { getCurrentInstance, h, render } from 'vue'

const notedOf = VueWrapper.prototype.emitted as (this: unknown) => Record<string, unknown[]>
let forgotten = 0

/**
 * The test tools note what every component emits, for good, and with an event the whole page that it happened on. Between
 * tests nobody asks for it any more.
 */
export function forgetWhatWasEmitted() {
  let newest = forgotten
  const Newest = () => void (newest = getCurrentInstance()!.uid)
  render(h({ render: Newest }), document.createElement('div'))
  for (; forgotten <= newest; forgotten++) {
    const noted = notedOf.call({ vm: { $: { uid: forgotten } } })
    for (const name of Object.keys(noted)) Reflect.deleteProperty(noted, name)
  }
}
