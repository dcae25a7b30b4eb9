/** Colours of the theme, which a drawing can't read by itself. */
const colourOf = (name: string) => getComputedStyle(document.documentElement).getPropertyValue(`--${name}`).trim()

export const chartColours = () => ({
  accent: colourOf('accent') || '#8bc048',
  page: colourOf('page') || '#f3f4f5',
  text: colourOf('text-secondary') || '#646a73',
  /** On coloured ground. */
  label: colourOf('text') || '#1f2329',
  /** In turn, for what is told apart. */
  series: ['accent', 'info', 'warning', 'danger', 'row-sent', 'gallery-remark', 'action', 'text-faint']
    .map(colourOf)
    .filter(Boolean),
})
