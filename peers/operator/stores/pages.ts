export const groupPage = '/groupAccounts'
export const storeListPage = '/franchiseStoreList'
