import { onTestFinished, vi } from 'vitest'

/** Lets the page encode pictures anew, as a browser does; whatever file it is, this text comes out. "broken.jpg" is none. */
export function encodePictures(result = 'encoded') {
  class Encoder extends EventTarget {
    postMessage([{ name }, { type }]: [File, { type: string }]) {
      const data = name === 'broken.jpg' ? undefined : new Blob([result], { type })
      this.dispatchEvent(new MessageEvent('message', { data }))
    }
    terminate() {}
  }
  vi.stubGlobal('Worker', Encoder)
  onTestFinished(() => void vi.unstubAllGlobals())
}
