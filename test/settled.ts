import { flushPromises } from '@vue/test-utils'
import { vi } from 'vitest'

/** Requests that will be answered without the test doing anything. A studio counts its own. */
export const traffic = { underWay: () => 0 }

/** Waits until the page has the code and the answers that it has asked for and shows them, with all that follows. */
export async function settled() {
  for (let quietRounds = 0; quietRounds < 2;) {
    await vi.dynamicImportSettled()
    await flushPromises()
    quietRounds = traffic.underWay() > 0 ? 0 : quietRounds + 1
  }
}
