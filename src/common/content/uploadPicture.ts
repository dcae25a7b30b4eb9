import { uploadToMarketing } from '@/common/uploads'

/** Pictures of the contents that the operator publishes. */
export const uploadPicture = uploadToMarketing('upload')
