import { setTimeout as sleep } from 'node:timers/promises'
import type { BrowserWindows } from './browserWindows'

/** The windows until the user closes them: after a restart or a breakdown of the browser they open again. */
export class KeptWindows {
  private current: Promise<BrowserWindows>
  private isClosing = false
  private isRestarting = false

  constructor(private readonly open: () => Promise<BrowserWindows>) {
    this.current = open()
  }

  /** The windows of the running browser. Rejects when it can't open any. */
  get now() {
    return this.current
  }

  /** For what nobody waits for. A browser that breaks down meanwhile comes back with its main window by itself. */
  use(action: (windows: BrowserWindows) => unknown) {
    return this.current.then(action).catch((error: Error) => console.error(error.message))
  }

  async untilClosed() {
    for (let breakdowns: number[] = []; ;) {
      const { code } = await (await this.current).exited
      if (this.isClosing || (code === 0 && !this.isRestarting)) return
      if (code !== 0) breakdowns = [...breakdowns.filter((time) => Date.now() - time < 60_000), Date.now()]
      if (breakdowns.length === 3) throw new Error('The browser breaks down again and again.')
      this.isRestarting = false
      this.current = this.open()
    }
  }

  /** After a moment in which the user can read why. */
  async restart() {
    this.isRestarting = true
    await sleep(1500)
    await this.use((windows) => windows.close())
  }

  async close() {
    this.isClosing = true
    await this.use((windows) => windows.close())
  }
}
