const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/** An element drawn on a white ground, and what is `missing`: the `alt` of each picture that couldn't be fetched. */
export async function pictureOf(element: HTMLElement) {
  const { domToCanvas } = await import('modern-screenshot')
  const missing: string[] = []
  const canvas = await domToCanvas(element, {
    scale: 2, // stays sharp on paper
    backgroundColor: '#fff',
    fetch: {
      // What the browser kept of a picture that the page has shown lacks the permission to read it.
      requestInit: { cache: 'reload' },
      placeholderImage(picture) {
        missing.push('alt' in picture ? picture.alt : '')
        return nothing
      },
    },
  })
  return { canvas, missing }
}
