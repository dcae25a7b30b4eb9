const embeddedIn = (root: ParentNode) => [...root.querySelectorAll<HTMLImageElement>('img[src^="data:" i]')]
const parse = (html: string) => new DOMParser().parseFromString(`<body>${html}`, 'text/html').body

/** Where a picture is stored now; undefined when it was refused, and the user has been told. */
export type StoreFile = (file: File) => Promise<string | undefined>

async function fileOf(address: string) {
  const bytes = await (await fetch(address)).blob()
  return new File([bytes], `image.${/^image\/(\w+)/.exec(bytes.type)?.[1] ?? 'png'}`, { type: bytes.type })
}

/**
 * Documents and screenshots bring their pictures inside the pasted text, megabytes of it. They are uploaded like chosen
 * ones, and the form's text gets their addresses only.
 */
export function pastedPictures(store: StoreFile) {
  const uploads = new Map<string, Promise<string | undefined>>()
  /** Those of the text as it was stored stay: a refusal would lose them. */
  let kept = new Set<string>()
  const pastedIn = (root: ParentNode) => embeddedIn(root).filter(({ src }) => !kept.has(src))

  return {
    beginWith(html: string) {
      kept = new Set(embeddedIn(parse(html)).map(({ src }) => src))
      uploads.clear()
    },
    /** The text without the pictures that are still on their way. */
    leftOut(html: string) {
      if (!/data:/i.test(html)) return html
      const body = parse(html)
      const pasted = pastedIn(body)
      for (const picture of pasted) picture.remove()
      return pasted.length ? body.innerHTML : html
    },
    /** Gives each pasted picture its address, or takes it away. */
    upload(text: HTMLElement, changed: () => void) {
      for (const { src } of pastedIn(text)) {
        const upload = uploads.get(src) ?? fileOf(src).then(store, () => undefined) // broken: it shows nothing anyway
        uploads.set(src, upload)
        void upload.then((url) => {
          if (!url) uploads.delete(src)
          const copies = pastedIn(text).filter((picture) => picture.src === src)
          for (const picture of copies) {
            if (url) picture.setAttribute('src', url)
            else picture.remove()
          }
          if (copies.length) changed()
        })
      }
    },
  }
}
