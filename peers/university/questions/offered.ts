import type { Call } from '../../kernel/endpoint'
import { isVisibleTo } from '../sides'

/** Whether the user may make papers and exercises of a bank's questions. */
export function isOffered(call: Call, bankId: unknown) {
  const bank = call.collection('questionBanks').find(bankId)
  return bank !== undefined && isVisibleTo(call, bank)
}
