import { VueWrapper } from '@vue/test-utils'
import { getCurrentInstance, h, render } from 'vue'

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
    const noted = VueWrapper.prototype.emitted.call({ vm: { $: { uid: forgotten } } } as never)
    for (const name of Object.keys(noted)) Reflect.deleteProperty(noted, name)
  }
}
