import { expect, test } from 'vitest'
import { firstSettings, readSettings, type StoreSettings } from './storeSettings'

test.each<[keyof StoreSettings, sent: unknown, kept: unknown]>([
  ['isMobileCode', undefined, 1],
  ['isMobileCode', '0', 0],
  ['isMobileCode', 0, 0],
  ['exportFolder', 2, 0],
  ['exportFolder', 1, 1],
  ['defaultAuditStatus', 5, -1],
  ['defaultAuditStatus', 0, 0],
  ['selectExportSuffix', 0, 1],
  ['isOpenCustomerRemark', null, 0],
  ['isOpenCustomerRemark', 2, 1],
  ['orderDelTime', 12, 12],
  ['orderDelTime', '0', 0],
  ['printerA4', null, ''],
  ['deleteImgLimits', [0, '3'], ['0', '3']],
  ['deleteImgLimits', null, []],
])('%s sent as %j is kept as %j', (name, sent, kept) => {
  expect(readSettings({ [name]: sent })[name]).toEqual(kept)
})

test('fields that the dialog does not edit stay as sent', () => {
  expect(readSettings({ isLocalCompress: 1 })).toEqual({ ...readSettings({}), isLocalCompress: 1 })
  expect(firstSettings()).toMatchObject({ photoScheduleStatus: 1, sendProductType: 2, defaultAuditStatus: -1 })
})
