/**
 * The room that a text takes on the page. Sizes are CSS lengths such as "9pt"; a number as the greatest width means
 * pixels.
 */
export function measureText(text: string, fontSize: string, maxWidth?: string | number, lineHeight?: string | number) {
  const block = document.createElement('div')
  block.textContent = text
  Object.assign(block.style, {
    position: 'absolute',
    top: '0',
    left: '0',
    zIndex: '20000',
    display: 'inline-block',
    overflow: 'hidden',
    whiteSpace: 'pre-wrap',
    wordBreak: 'break-all',
    fontSize,
    lineHeight: lineHeight ?? '',
    maxWidth: typeof maxWidth === 'number' ? `${maxWidth}px` : (maxWidth ?? ''),
  })
  document.body.append(block)
  const { width, height } = block.getBoundingClientRect()
  block.remove()
  return { textWidth: width, textHeight: height }
}
