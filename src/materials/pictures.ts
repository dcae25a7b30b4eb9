import { uploadTo } from '@/common/uploads'
import { settings } from '@/core/settings'

/** For covers, icons and posters. */
export const uploadPicture = uploadTo('sorvane/file/img/9', { baseUrl: () => settings.openPlatformBaseUrl })
export const pictureLimits = { formats: 'PNG/JPG', maxMb: 2 }
