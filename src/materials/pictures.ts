import { settings } from '@/core/settings'
import { pictureRules, refusalOf, uploadTo, type FileRules } from '@/core/uploads'

/** For covers, icons and posters. */
export const uploadPicture = uploadTo('sorvane/file/img/9', { baseUrl: () => settings.openPlatformBaseUrl })

/** Tells at once all that is wrong with a picture. */
export function limitsOf(limits: Pick<FileRules, 'formats' | 'maxMb'>): Partial<FileRules> {
  const rules = { ...pictureRules, ...limits }
  return {
    ...limits,
    refusal(file) {
      const reasons = [
        refusalOf(file, { ...rules, maxMb: Infinity }),
        refusalOf(file, { ...rules, types: [file.type] }),
      ]
      return reasons.filter(Boolean).join(' ') || undefined
    },
  }
}
export const pictureLimits = limitsOf({ formats: 'PNG/JPG', maxMb: 2 })
