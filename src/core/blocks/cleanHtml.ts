import DOMPurify from 'dompurify'

const purifier = DOMPurify()
purifier.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName === 'A' || node.tagName === 'AREA') {
    node.setAttribute('target', '_blank')
    node.setAttribute('rel', 'noopener noreferrer')
  } else if (node.localName === 'a') {
    // in a drawing: a page that it opened could lead this window elsewhere, whatever `rel` says
    for (const { name } of [...node.attributes]) if (/(^|:)href$/i.test(name)) node.removeAttribute(name)
  }
  if (node.tagName === 'IFRAME') {
    // Players of video sites may run in their frame, but never our own pages, which could reach this one from there.
    const address = URL.parse(node.getAttribute('src') ?? '', location.href)
    const isForeign = address?.protocol.startsWith('http') && address.origin !== location.origin
    if (isForeign) node.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-popups')
    else node.remove()
  }
})

/** Rich text from outside without anything that could run as script; its links open in a window of their own. */
export const cleanHtml = (html: string) =>
  purifier.sanitize(html, {
    ADD_TAGS: ['video', 'source', 'iframe'],
    ADD_ATTR: ['allowfullscreen'],
    FORBID_TAGS: ['form', 'style'],
    // what these open lies above the whole page, whatever box holds it
    FORBID_ATTR: ['popover', 'popovertarget', 'command', 'commandfor'],
  })
