import { signedInUser } from '@/common/session'

/** Only the stores of a group have others to share with. */
export const canShare = () => Boolean(signedInUser().storeGroupId)
