import DOMPurify from 'dompurify'

const purifier = DOMPurify()
purifier.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName !== 'A') return
  node.setAttribute('target', '_blank')
  node.setAttribute('rel', 'noopener noreferrer')
})

/** Rich text from outside without anything that could run as script; its links open in a window of their own. */
export const cleanHtml = (html: string) =>
  purifier.sanitize(html, { ADD_TAGS: ['video', 'source'], FORBID_TAGS: ['form', 'style'] })
