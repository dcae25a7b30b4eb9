import { utils, write } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { openStudio } from '@test/screen'
import { importCards } from './cardImport.api'

test('members come in with their cards; a bad row is named, and a second import opens no second card', async () => {
  const { records } = openStudio({ beyond: ['membership/import data(*)'] })
  const sheet = utils.aoa_to_sheet([
    ['姓名', '手机号', '充值金额', '支付方式', '开卡日期'],
    ['导入甲', 13600001111, 500, '现金', '2025-03-08'],
    ['导入乙', 13600002222],
    [],
    ['导入丙', '136'],
    ['导入丁', '13600003333', 200, '贝壳'],
  ])
  const data = write(utils.book_new(sheet, 'Sheet1'), { type: 'array', bookType: 'xls' }) as ArrayBuffer
  const file = new File([data], '会员.xls')
  expect(await importCards(file)).toMatchObject({
    data: { successNum: 2, failList: [{ rowNum: 5 }, { rowNum: 6, reason: '没有“贝壳”这个支付方式' }] },
  })
  expect(await importCards(file)).toMatchObject({ data: { successNum: 0, failNum: 4 } })

  const [card] = records.collection('memberCards').where({ name: '导入甲' })
  expect(records.collection('flows').where({ memberId: card!.id })).toMatchObject([
    { received: 500, payMethod: '现金', paymentTime: '2025-03-08 00:00:00' },
  ])
  expect(records.collection('memberCards').where({ mobile: '13600002222' })).toHaveLength(1)
})
