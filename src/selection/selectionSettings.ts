import { readSettings, type SettingInfo } from '@/common/stores/storeSettings'

const offUnlessSaid = ['autoSoundRecord', 'selectImgType', 'showProductPrice'] as const

/** A store's settings as they count at a selection. Nobody is recorded because the store has never been asked. */
export function readSelectionSettings(sent: Partial<SettingInfo>) {
  const settings = readSettings(sent)
  for (const name of offUnlessSaid) settings[name] = Number(Number(sent[name]) === 1)
  return settings
}
