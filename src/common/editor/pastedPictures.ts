/** Where a file is stored now; undefined when it was refused, and the user has been told. */
export type StoreFile = (file: File) => Promise<string | undefined>

const bodyOf = (html: string) => new DOMParser().parseFromString(`<body>${html}`, 'text/html').body

async function fileOf(address: string) {
  const bytes = await (await fetch(address)).blob()
  return new File([bytes], `image.${/^image\/(\w+)/.exec(bytes.type)?.[1] ?? 'png'}`, { type: bytes.type })
}

/**
 * The pictures of a pasted text. Some are inside it, megabytes of them: `stored` uploads these like chosen ones, and the
 * text gets their addresses. Those that a word processor keeps in files of its own are `missing`.
 */
export function pastedPictures(html: string) {
  const body = bodyOf(html)
  const pictures = [...body.querySelectorAll('img')]
  const missing = pictures.filter((picture) => !picture.getAttribute('src'))
  for (const picture of missing) picture.remove()
  const embedded = pictures.filter((picture) => /^data:/i.test(picture.getAttribute('src') ?? ''))

  async function stored(store: StoreFile) {
    const addresses = new Map<string, Promise<string | undefined>>()
    for (const { src } of embedded) {
      // a broken one shows nothing anyway
      if (!addresses.has(src))
        addresses.set(
          src,
          fileOf(src).then(store, () => undefined),
        )
    }
    for (const picture of embedded) {
      const address = await addresses.get(picture.src)
      if (address) picture.setAttribute('src', address)
      else picture.remove()
    }
    return body.innerHTML
  }

  return {
    html: missing.length ? body.innerHTML : html,
    missing: missing.length,
    hasEmbedded: embedded.length > 0,
    stored,
  }
}
