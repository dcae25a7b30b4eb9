/** Of the labels by which materials are found. */
export const labelsPage = '/labelManagement'

export const libraryPages = {
  articles: '/articleLibrary',
  talks: '/speakingLibrary',
  imageTexts: '/newsLibrary',
} as const

/** The flag of those who look at what stores offer to all. Its page has no name. */
export const auditFlag = '_material_audit'

/** Whoever works with materials. */
export const materialPages = [...Object.values(libraryPages), auditFlag]
