/** The services know a product under two numbers: `id`, and this one as `productId`. */
const firstProductNumber = 50_000
export const productNumberOf = (id: number) => firstProductNumber + id
/** Lines of packages and orders name their product by either. */
export const productIdBehind = (number: number) => number % firstProductNumber
