/** Writes what the user entered into the page's markup, so that a copy of the markup shows it. */
function writeFormStates() {
  for (const input of document.querySelectorAll('input')) {
    if (input.type === 'checkbox' || input.type === 'radio') input.toggleAttribute('checked', input.checked)
    else input.setAttribute('value', input.value)
  }
  for (const area of document.querySelectorAll('textarea')) area.textContent = area.value
  for (const option of document.querySelectorAll<HTMLOptionElement>('select:not([multiple]) option')) {
    option.toggleAttribute('selected', option.selected)
  }
}

const pageStyles = () =>
  Array.from(document.querySelectorAll('style, link[rel~="stylesheet"]'), ({ outerHTML }) => outerHTML).join('')

/**
 * Prints one element through the browser's own dialog: the first match of a selector, an element, or a component's root.
 * What matches `noPrint` is left out.
 */
export function $print(target: string | Element | { $el: Element }, { noPrint = '.no-print' } = {}) {
  const element = typeof target === 'string' ? document.querySelector(target) : '$el' in target ? target.$el : target
  if (!element) throw new Error(`nothing to print matches ${String(target)}`)
  writeFormStates()

  const frame = document.createElement('iframe')
  frame.id = 'myIframe'
  frame.style.cssText = 'position:absolute;width:0;height:0;top:-10px;left:-10px;'
  frame.srcdoc = `${pageStyles()}
    <style>${noPrint}{display:none!important;}</style>
    <style>html,body,div{height: auto!important;font-size:14px}</style>
    ${element.outerHTML}`
  frame.addEventListener('load', () => {
    setTimeout(() => {
      try {
        frame.contentWindow!.focus()
        frame.contentWindow!.print()
      } catch (error) {
        console.error(error)
      }
      setTimeout(() => frame.remove(), 90)
    }, 10)
  })
  document.body.append(frame)
}
