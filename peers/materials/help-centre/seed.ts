import { dictTypes } from '../../catalogue/records'
import { demoFilm } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

const products = ['影楼管理', '客片小程序', '营销活动', '商学院']

interface Branch {
  [categoryName: string]: Branch
}
const categories: Branch = {
  新手入门: {},
  客资与订单: { 客资: {}, 开单与收款: { 开单: {}, 收款与退款: {} } },
  拍摄与选片: { 摄控: {}, 照片: { 导入: {}, 选片与精修: {} } },
  取件与通知: {},
  门店设置: { 员工与权限: {}, 设备: {} },
}

const help: [title: string, content: string, categoryName: string][] = [
  [
    '第一次使用：五分钟认识首页',
    '首页左侧是菜单，上方是提醒和账户。快捷方式可以自己添加，按住拖动就能换位置。',
    '新手入门',
  ],
  ['如何录入一条新客资', '打开客资管理，点击录入，填写称呼和手机号即可保存，其余资料可以以后补充。', '客资'],
  ['开单时怎样选择套系和加挑产品', '先选套系，再在产品一栏加挑。合计金额会随着选择变化。', '开单'],
  ['定金、尾款和退款分别在哪里登记', '收款都从订单进入。退款需要有权限的同事审核。', '收款与退款'],
  ['给顾客安排拍摄档期', '在摄控本里选择日期，剩余名额为零的时段不能再约。', '摄控'],
  ['照片导入很慢怎么办', '请确认电脑和图片服务器在同一个网络里，尽量使用网线。', '导入'],
  ['选片当天的准备工作', '提前一天确认照片已经初修，并打开选片窗口检查一遍。', '选片与精修'],
  ['怎样把精修照片发给顾客', '上传完成后，顾客扫描订单二维码就能看到照片。', '选片与精修'],
  ['取件通知没有发出去的几个原因', '检查手机号、短信余额和门店设置里的通知开关。', '取件与通知'],
  ['如何设置员工的权限', '在组织管理里编辑角色，勾选这个角色能使用的功能。', '员工与权限'],
  ['更换电脑后怎样找回打印机设置', '打印机设置保存在每台电脑上，换电脑后请在账户菜单里重新选择。', '设备'],
  ['每月对账的正确顺序', '先核对收款流水，再核对退款，最后导出日报。', '收款与退款'],
]

export function seedHelpCategories({ collection }: Studio) {
  for (const value of products) {
    collection('dictEntries').insert({ storeId: 0, dictType: dictTypes.helpProduct, value, parentId: 0 })
  }
  function file(branch: Branch, parentId: number) {
    for (const [categoryName, below] of Object.entries(branch)) {
      file(below, collection('helpCategories').insert({ parentId, categoryName }).id)
    }
  }
  file(categories, 0)
}

/** The ids from the top down to this category. */
function pathTo({ collection }: Studio, categoryName: string) {
  const categories = collection('helpCategories')
  const ids: number[] = []
  let category = categories.where({ categoryName })[0]
  for (; category; category = categories.find(category.parentId)) ids.unshift(category.id)
  const [categoryId1 = '', categoryId2 = '', categoryId3 = ''] = ids
  return { categoryId1, categoryId2, categoryId3 } as const
}

export function seedHelpEntries({ collection }: Studio) {
  if (collection('helpEntries').all().length) return // of a studio that was begun before there were categories
  const tour = collection('media').insert({ name: '两分钟看懂首页', url: demoFilm, duration: 8, definition: '1' })
  const [product] = collection('dictEntries').where({ dictType: dictTypes.helpProduct })
  help.toReversed().forEach(([title, content, categoryName], index) =>
    collection('helpEntries').insert({
      ...pathTo({ collection }, categoryName),
      title,
      productType: product?.id ?? '',
      content: `<p>${content}</p>`,
      videos: categoryName === '新手入门' ? JSON.stringify([{ imgUrl: '', videoId: tour.id }]) : '',
      isShow: 1,
      updateTime: minutesAgo((help.length - index) * 5 * 24 * 60),
    }),
  )
}
