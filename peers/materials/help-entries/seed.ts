import { dictTypes } from '../../catalogue/records'
import { operatorStoreId } from '../../common/organisation/records'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

const questions: Record<string, [title: string, answer: string][]> = {
  账号与登录: [
    ['忘记密码怎么办', '在登录页点击忘记密码，用手机验证码就能重新设置。'],
    ['一个手机号能进几家门店', '能进您任职的所有门店，登录后选择其中一家。'],
    ['员工离职后账号怎样停用', '在员工管理里把他的状态改为停用，当天就不能再登录。'],
  ],
  开单与收款: [
    ['套系价格填错了能改吗', '收款之前可以直接修改订单，收款之后需要店长先审核。'],
    ['一张订单可以分几次付款吗', '可以。每次收款都会登记一条流水，尾款自动计算。'],
    ['优惠券为什么用不了', '请检查优惠券的有效期和适用套系。'],
  ],
  照片与选片: [
    ['照片导入中断了要重来吗', '不用，重新打开导入窗口会从中断的地方继续。'],
    ['选片结果可以修改吗', '确认之前都可以修改，确认之后请联系门市重新打开。'],
    ['顾客看不到精修照片', '请确认照片已经上传，并且订单没有欠款。'],
  ],
  设备与网络: [
    ['打印机没有反应', '请先确认打印服务已经启动，再在账户菜单里选择打印机。'],
    ['图片服务器连不上', '电脑和图片服务器需要在同一个网络里。'],
  ],
}

export function seedTypedHelp({ collection }: Studio) {
  const products = collection('dictEntries').where({ dictType: dictTypes.helpProduct })
  let days = 0
  for (const [value, entries] of Object.entries(questions)) {
    // the content team has added the last one itself
    const storeId = value === '设备与网络' ? operatorStoreId : 0
    const type = collection('dictEntries').insert({ storeId, dictType: dictTypes.questionType, value, parentId: 0 })
    for (const [helpTitle, answer] of entries) {
      days += 9
      collection('typedHelpEntries').insert({
        type: type.id,
        helpTitle,
        productType: products[value === '照片与选片' ? 1 : 0]?.id ?? '',
        status: helpTitle.startsWith('优惠券') ? 0 : 1,
        helpContent: `<p>${answer}</p>`,
        createTime: minutesAgo((120 - days) * 24 * 60),
      })
    }
  }
}
