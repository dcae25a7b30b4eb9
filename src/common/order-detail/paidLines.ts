import { productSources } from '@facts/orders'

type Flag = number | string | boolean | null
interface PaidLine {
  isReceipt?: Flag
  arrearsStatus?: Flag
}

const isYes = (flag: Flag | undefined) => flag === true || flag === 'true' || Number(flag) === 1
/** The service says that it is paid, or some of it: what came with the package may be so by the money for that. */
export const isPaid = ({ isReceipt, arrearsStatus }: PaidLine) => isYes(isReceipt) || isYes(arrearsStatus)
/** Money was taken for this very product, which keeps it in the order. */
export const isPaidByItself = (line: PaidLine & { source?: string }) =>
  isPaid(line) && line.source !== productSources.ofPackage
