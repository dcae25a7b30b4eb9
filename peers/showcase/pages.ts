/** The pages on which the showcases are made. */
export const counterDesigner = '/orderTakingConfig'
export const siteDesigner = '/siteDesigner'
export const caseLibrary = '/orderCaseLibrary'

export const designers = [counterDesigner, siteDesigner]
/** Where cases are edited and chosen. */
export const caseScreens = [...designers, caseLibrary]
