/** A colour from a server, fit for a style: # and six hex digits. Anything else gives undefined. */
export const safeColour = (text: unknown) =>
  typeof text === 'string' && /^#[\da-f]{6}$/i.test(text) ? text : undefined

// prettier-ignore
export const presetColours = [
  '#d0021b', '#f5a623', '#f8e71c', '#8b572a', '#7ed321', '#417505', '#bd10e0', '#9013fe',
  '#4a90e2', '#50e3c2', '#b8e986', '#000000', '#4a4a4a', '#9b9b9b', '#ffffff',
]
