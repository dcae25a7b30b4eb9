/** The plain text of formatted text; empty when it holds none. */
export const textOf = (html: string) =>
  (new DOMParser().parseFromString(html, 'text/html').body.textContent ?? '').trim()
