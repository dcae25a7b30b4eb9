import Decimal from 'decimal.js'
import type { FormItemRule } from 'element-plus'
import { required, validateMoney } from '@/core/helpers/texts'
import type { PackageBasics } from '../package'

/** Whether a package asks for more in advance than it costs. */
export const isDepositTooHigh = ({ seryPrice, advanceAmount }: Pick<PackageBasics, 'seryPrice' | 'advanceAmount'>) =>
  Boolean(seryPrice && advanceAmount) && new Decimal(advanceAmount!).gt(seryPrice!)

/** Rules for `BasicFields`; the form is read anew at every check. */
export function basicRules(form: () => PackageBasics): Record<string, FormItemRule[]> {
  const money = { validator: validateMoney, trigger: 'blur' }
  return {
    seryName: [required('请输入套系名称')],
    seryPrice: [required('请输入套系价格'), money],
    advanceAmount: [
      required('请输入预付定金'),
      money,
      {
        validator: (_rule, _value, done) =>
          done(isDepositTooHigh(form()) ? new Error('预约定金不能大于产品金额!') : undefined),
        trigger: 'blur',
      },
    ],
    serviceTerm: [required('请选择有效期', 'change')],
  }
}
