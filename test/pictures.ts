import { onTestFinished, vi } from 'vitest'

/** Lets the page encode pictures anew, as a browser does; whatever file it is, this text comes out. "broken.jpg" is none. */
export function encodePictures(result = 'encoded') {
  vi.stubGlobal('createImageBitmap', async ({ name }: File) => {
    if (name === 'broken.jpg') throw new DOMException('The source image could not be decoded.', 'InvalidStateError')
    return { width: 400, height: 300, close() {} }
  })
  const canvas = HTMLCanvasElement.prototype
  const surface = { fillRect() {}, drawImage() {} } as unknown as CanvasRenderingContext2D
  const spies = [
    vi.spyOn(canvas, 'getContext').mockReturnValue(surface as never),
    vi.spyOn(canvas, 'toBlob').mockImplementation((done, type) => done(new Blob([result], { type }))),
  ]
  onTestFinished(() => {
    for (const spy of spies) spy.mockRestore()
    vi.unstubAllGlobals()
  })
}
