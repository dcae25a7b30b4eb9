/** Success, where the marketing service says it with 0 here and with 1 there. Its refusals are told by 10 and 500. */
export const eitherCode = [0, 1]
