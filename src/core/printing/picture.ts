const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/** An element drawn on a white ground. Not complete when one of its pictures couldn't be fetched. */
export async function pictureOf(element: HTMLElement) {
  const { domToCanvas } = await import('modern-screenshot')
  let isComplete = true
  const canvas = await domToCanvas(element, {
    scale: 2, // stays sharp on paper
    backgroundColor: '#fff',
    fetch: {
      // What the browser kept of a picture that the page has shown lacks the permission to read it.
      requestInit: { cache: 'reload' },
      placeholderImage() {
        isComplete = false
        return nothing
      },
    },
  })
  return { canvas, isComplete }
}
