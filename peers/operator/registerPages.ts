/** Other registers of the operator that choose from all stores. */
export const imageServerPage = '/imageServerList'
export const miniAppPage = '/miniAppManagement'
export const problemPage = '/feedbackTracking'
