import { retentionTexts } from '@/common/stores'
import type { StoreSettings } from '@/common/stores/storeSettings'

/** What the dialog edits: the settings and the two lists that are kept beside them. */
export interface SettingsForm extends StoreSettings {
  /** The incomes that the sales figures include; null where the store has never chosen, which isn't none. */
  salesPerformanceIncludes: string[] | null | undefined
  /** The stages whose imports are pushed to cloud storage on their own. */
  autoPushYun: string[]
}

type FieldOf<Type> = {
  [Name in keyof SettingsForm]: SettingsForm[Name] extends Type ? Name : never
}[keyof SettingsForm]
interface Option {
  value: number | string
  label: string
}

type SettingField = { label: string; hint?: string } & (
  | { kind: 'switch'; name: FieldOf<number>; on: number; off: number }
  | { kind: 'choice'; name: FieldOf<number>; options: Option[] }
  | { kind: 'codes'; name: FieldOf<string[] | null | undefined>; options: Option[] }
  | { kind: 'printer'; name: FieldOf<string> }
)

interface SettingPage {
  name: string
  title: string
  groups: { title: string; fields: SettingField[] }[]
}

const toggle = (name: FieldOf<number>, label: string, hint?: string): SettingField => ({
  kind: 'switch',
  name,
  label,
  hint,
  on: 1,
  off: 0,
})
const choice = (name: FieldOf<number>, label: string, options: Option[], hint?: string): SettingField => ({
  kind: 'choice',
  name,
  label,
  options,
  hint,
})
const codes = (
  name: FieldOf<string[] | null | undefined>,
  label: string,
  options: Option[],
  hint?: string,
): SettingField => ({
  kind: 'codes',
  name,
  label,
  options,
  hint,
})
const options = (labels: string[], first = 0): Option[] =>
  labels.map((label, index) => ({ value: first + index, label }))

const deletionDelays = options(retentionTexts)
const unfinishedStages = [
  { value: '0', label: '拍摄未完成' },
  { value: '1', label: '初修未完成' },
  { value: '2', label: '选片未完成' },
  { value: '3', label: '精修未完成' },
  { value: '4', label: '设计未完成' },
  { value: '5', label: '精修看版未完成' },
  { value: '6', label: '设计看版未完成' },
]
const incomeKinds = [
  { value: '1', label: '订单收入' },
  { value: '2', label: '会员收入' },
  { value: '3', label: '其他收入' },
  { value: '4', label: '活动收入' },
]
const photoStages = [
  { value: '0', label: '拍照' },
  { value: '1', label: '初修' },
  { value: '3', label: '精修' },
  { value: '4', label: '设计' },
]
const auditStates = options(['全部', '未审核', '审核通过', '审核拒绝'], -1)

export const printerPage = 'fourth'

export const settingPages: SettingPage[] = [
  {
    name: 'first',
    title: '订单与客户',
    groups: [
      {
        title: '开单',
        fields: [
          toggle('channelRequired', '开单必须填写渠道'),
          toggle('developerRequired', '开单必须填写开发人'),
          toggle('otherPaymentInCrm', '其他收入的客户进入客资列表'),
        ],
      },
      {
        title: '顾客',
        fields: [
          toggle('isSendMsg', '给顾客发送短信通知'),
          toggle('showPremoney', '向顾客显示预付款'),
          toggle('showShop', '向顾客显示门店商城'),
          toggle('isOpenCustomerRemark', '允许顾客填写备注'),
          choice('sendProductType', '产品交付方式', options(['邮寄', '到店自取'], 1)),
        ],
      },
      {
        title: '照片保留',
        fields: [
          choice('orderDelTime', '订单完成后删除照片', deletionDelays, '删除后无法恢复'),
          codes('deleteImgLimits', '以下情况不允许删除照片', unfinishedStages),
        ],
      },
    ],
  },
  {
    name: 'second',
    title: '收款与财务',
    groups: [
      {
        title: '收款',
        fields: [
          {
            kind: 'switch',
            name: 'isMobileCode',
            label: '会员卡消费需要短信验证',
            hint: '顾客报出手机收到的验证码后才能扣款',
            on: 0,
            off: 1,
          },
        ],
      },
      {
        title: '审核',
        fields: [
          toggle('achievementAudit', '财务日报提供审核'),
          toggle('allowDelAuditPass', '审核通过的收款可以删除'),
          toggle('allowEditAuditPass', '审核通过的业绩可以修改'),
          choice('defaultAuditStatus', '列表默认显示的审核状态', auditStates, '用于财务、流水和业绩列表'),
        ],
      },
      {
        title: '统计口径',
        fields: [
          toggle('depositInFinance', '定金计入财务报表'),
          toggle('otherPaymentInFinance', '其他收入计入财务报表'),
          codes('salesPerformanceIncludes', '销售业绩包含', incomeKinds),
        ],
      },
    ],
  },
  {
    name: 'third',
    title: '流程与选片',
    groups: [
      {
        title: '排期',
        fields: [
          toggle('photoScheduleStatus', '拍摄按档期预约', '关闭后可以约任意日期和时间'),
          toggle('selectScheduleStatus', '选片按档期预约'),
          toggle('lookRefinerScheduleStatus', '精修看版按档期预约'),
          toggle('lookDesignerScheduleStatus', '设计看版按档期预约'),
          toggle('openUseSchedule', '预约占用档期名额'),
        ],
      },
      {
        title: '选片',
        fields: [
          choice('selectImgStatus', '默认用哪种照片选片', options(['原片', '初修片'])),
          toggle('showSelectDialog', '选片前询问照片类型', '订单还没有确定照片类型时询问'),
          toggle('validReselect', '重新选片需要店长授权'),
          toggle('selectImgType', '提供文件夹选片模式'),
          toggle('showProductPrice', '显示产品价格'),
          toggle('showSelectBall', '大图模式突出显示信息框'),
          toggle('showSelectKeyMap', '显示快捷键提示'),
          toggle('selectHideOriginalImg', '隐藏原片', '选片结算时不显示照片总数'),
          toggle('autoSoundRecord', '选片时自动录音', '需要允许使用麦克风'),
        ],
      },
      {
        title: '选片结算',
        fields: [
          toggle('afterAchievementOn', '必须填写精修张数和设计P数'),
          toggle('selectLookRefinerDateRequire', '必须填写精修看版日期'),
        ],
      },
      {
        title: '导出、下载与云端',
        fields: [
          choice('exportFolder', '导出方式', options(['照片', '文件夹'])),
          toggle('exportNameRemark', '导出的文件名带备注'),
          choice('selectExportSuffix', '选片导出的文件名后缀', options(['无', '产品名称', '序号'], 1)),
          choice('downImgType', '顾客下载的照片', options(['原图', '压缩图'])),
          toggle('downImgAfterTaked', '拍摄完成后可以下载'),
          toggle('downImgAfterSelected', '选片完成后可以下载'),
          toggle('downImgAfterRefined', '精修完成后可以下载'),
          toggle('downImgAfterDesigned', '设计完成后可以下载'),
          codes('autoPushYun', '导入后自动上传云端', photoStages),
        ],
      },
    ],
  },
  {
    name: printerPage,
    title: '打印机',
    groups: [
      {
        title: '门店打印机',
        fields: [
          { kind: 'printer', name: 'printerA4', label: 'A4打印机', hint: '打印订单、服务单等表格' },
          { kind: 'printer', name: 'printerTriplicate', label: '三联单打印机', hint: '打印收款凭证' },
        ],
      },
    ],
  },
]

const fields = settingPages.flatMap(({ groups }) => groups).flatMap((group) => group.fields)
const namesOf = (kind: SettingField['kind']) => fields.filter((field) => field.kind === kind).map(({ name }) => name)

/** How the settings are told of, where two people have changed them. */
export const settingWords = {
  labels: Object.fromEntries(fields.map(({ name, label }) => [name, label])),
  texts: Object.fromEntries(
    fields.flatMap((field) => {
      if (field.kind === 'switch') return [[field.name, (value: number) => (value === field.on ? '开启' : '关闭')]]
      if (field.kind !== 'choice') return []
      return [[field.name, (value: number) => field.options.find((option) => option.value === value)?.label]]
    }),
  ),
  sets: namesOf('codes'),
}
