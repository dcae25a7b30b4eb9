/** Shows the article whose `id` the query names. */
export const articlePath = '/articlDetile'
