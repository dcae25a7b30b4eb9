import { flushPromises } from '@vue/test-utils'

/** Requests that will be answered without the test doing anything. A studio counts its own. */
export const traffic = { underWay: () => 0 }

/** Waits until the page has its answers and shows them, those to the requests that follow from them too. */
export async function settled() {
  for (let quietRounds = 0; quietRounds < 2;) {
    await flushPromises()
    quietRounds = traffic.underWay() > 0 ? 0 : quietRounds + 1
  }
}
