export const boardsPage = '/managementBoards'
export const decisionsPage = '/decisionAnalysis'
