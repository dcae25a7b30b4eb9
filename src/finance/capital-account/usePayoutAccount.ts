import { computed, reactive, ref } from 'vue'
import { runAction, useList, useOptions, useSingleSave } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { isPhone, required } from '@/core/helpers/texts'
import { useUnsavedWork } from '@/core/unsavedWork'
import {
  bankAreas,
  banks,
  blankAlipay,
  blankCard,
  checkCard,
  loadBranches,
  savePayoutAccount,
  type CheckedCard,
} from './payoutAccounts.api'

const rules = {
  card: {
    realName: required('请输入姓名'),
    idCard: required('请输入身份证号'),
    phone: [
      required('请输入手机号'),
      {
        validator: (_rule: unknown, phone: string) => !phone || isPhone(phone),
        message: '请输入正确的手机号格式',
        trigger: 'blur',
      },
    ],
    bankCard: required('请输入卡号'),
    bankCode: required('请选择银行名称', 'change'),
    ProvincesValue: required('请选择省市区', 'change'),
    bankSubbranch: required('请选择开户行（先选择省市区）', 'change'),
  },
  alipay: { realName: required('请输入姓名'), bankCard: required('请输入账号') },
}
type Kind = keyof typeof rules

export const cardSteps = ['details', 'branch', 'done'] as const
type Step = (typeof cardSteps)[number]

/**
 * Adds an account for withdrawals: a bank card in three steps, or an Alipay account in one.
 * `isValid` checks the fields of the step that is shown.
 */
export function usePayoutAccount({ isValid, done }: { isValid: () => Promise<boolean>; done: () => void }) {
  const kind = ref<Kind>('card')
  const step = ref<Step>('details')
  const card = reactive(blankCard())
  const alipay = reactive(blankAlipay())
  const form = computed(() => (kind.value === 'card' ? card : alipay))
  useUnsavedWork(() => step.value !== 'done' && Boolean(form.value.realName || form.value.bankCard))

  const offered = useOptions(banks)
  const areas = useOptions(bankAreas)
  const branches = useList(() => loadBranches(card), {
    about: () => [card.bankId, card.city],
    when: () => card.bankId && card.city,
  })

  function chooseKind(chosen: Kind) {
    kind.value = chosen
    step.value = 'details'
    if (chosen === 'card') Object.assign(card, blankCard())
  }

  function chooseArea(path: string[] | null | undefined) {
    const [province = '', city = ''] = path ?? []
    Object.assign(card, { ProvincesValue: path ?? [], province, city, bankSubbranch: '' })
  }

  async function check() {
    const { bankCard } = card
    const isSame = () => card.bankCard === bankCard // it can still be typed into
    await runAction({ send: () => checkCard(card), after: (checked) => isSame() && takeCheck(checked) })
  }

  function takeCheck(checked: CheckedCard) {
    const { bank_id: bankId, bank_name: bankName } = checked
    const chosen = offered.items.find(({ bankCode }) => bankCode === card.bankCode)
    if (chosen?.bankName !== bankName) return void toast.error('银行卡号和所属银行名称不匹配')
    if (bankId !== card.bankId) card.bankSubbranch = '' // it was another bank's
    const { bank_logo: bankLogo, bank_phone: bankPhone, card_name: cardName, card_type: cardType } = checked
    Object.assign(card, { bankId, bankName, bankLogo, bankPhone, cardName, cardType })
    step.value = 'branch'
  }

  const adding = useSingleSave<typeof form.value>()
  /** Whoever goes back and changes nothing adds no second one. */
  let added: typeof form.value | undefined
  async function save(after: () => void) {
    const account = copyOf(form.value)
    if (isEqual(account, added)) return after()
    await runAction({
      send: () => adding.save(account, () => savePayoutAccount(account)),
      okText: true,
      after() {
        added = account
        after()
      },
    })
  }

  async function next() {
    if (step.value === 'done') return done()
    if (!(await isValid())) return
    if (kind.value === 'alipay') await save(done)
    else if (step.value === 'branch') await save(() => (step.value = 'done'))
    else await check()
  }

  function back() {
    step.value = step.value === 'done' ? 'branch' : 'details'
  }

  return reactive({
    kind,
    step,
    card,
    alipay,
    form,
    offered,
    areas,
    branches,
    rules: computed(() => rules[kind.value]),
    chooseKind,
    chooseArea,
    next,
    back,
  })
}
