import type { BrowserWindows } from './browserWindows'

/** The windows until the user closes them: when the browser breaks down, they open again. */
export class KeptWindows {
  private current: Promise<BrowserWindows>
  private isClosing = false

  constructor(private readonly open: () => Promise<BrowserWindows>) {
    this.current = open()
  }

  /** Those of the running browser. Rejects when it can't open any. */
  get now() {
    return this.current
  }

  async untilClosed() {
    for (let breakdowns: number[] = []; ;) {
      const { code } = await (await this.current).exited
      if (code === 0 || this.isClosing) return
      breakdowns = [...breakdowns.filter((time) => Date.now() - time < 60_000), Date.now()]
      if (breakdowns.length === 3) throw new Error('The browser breaks down again and again.')
      this.current = this.open()
    }
  }

  async close() {
    this.isClosing = true
    await (await this.current).close()
  }
}
