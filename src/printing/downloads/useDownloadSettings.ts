import { reactive, ref } from 'vue'
import type { DesktopHost } from '@/core/host'
import { localValue } from '@/core/storage'

export const keptForms = { zip: '1', folder: '2' } as const

/** As the file in the home folder has it. */
interface SettingsFile {
  address: string
  radio: string
}

const storedLimit = localValue<number | string>('maxDownNum')

export type DownloadSettings = ReturnType<typeof useDownloadSettings>

/** Where this computer keeps archives, in which form, and how many it fetches at once. */
export function useDownloadSettings(host: DesktopHost) {
  const path = host.joinPath(host.homeFolder, 'private-log.js')
  /** Empty until one has been chosen. */
  const folder = ref('')
  const form = ref<string>(keptForms.zip)
  const limit = ref(Math.max(1, Math.trunc(Number(storedLimit.get())) || 1))

  function take(file?: Partial<SettingsFile> | null) {
    folder.value = typeof file?.address === 'string' ? file.address : ''
    form.value = String(file?.radio ?? keptForms.zip)
  }

  return reactive({
    folder,
    form,
    limit,
    /** A file that is missing or can't be read counts as no settings. */
    read: () =>
      host
        .readText(path)
        .then((text) => JSON.parse(text.trim()) as SettingsFile)
        .then(take, () => take()),
    async save(file: SettingsFile) {
      await host.writeText(path, JSON.stringify(file))
      take(file)
    },
    saveLimit(chosen: number) {
      limit.value = chosen
      storedLimit.set(chosen)
    },
  })
}
