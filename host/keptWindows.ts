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
    for (;;) {
      const started = Date.now()
      const { code } = await (await this.current).exited
      if (code === 0 || this.isClosing) return
      if (Date.now() - started < 10_000) throw new Error('The browser breaks down again and again.')
      this.current = this.open()
    }
  }

  async close() {
    this.isClosing = true
    await (await this.current).close()
  }
}
