import Decimal from 'decimal.js'

const digits = '零壹贰叁肆伍陆柒捌玖'
const units = '仟佰拾亿仟佰拾万仟佰拾元角分'

/** An amount of yuan as it is written on vouchers; what is less than a fen is dropped. */
export function capitalAmount(amount: number | string | null | undefined): string {
  if (amount === null || amount === undefined || !Number.isFinite(Number.parseFloat(String(amount)))) return ''
  // a sum of floats, such as 0.7999999999999999, means the next fen
  const exact = new Decimal(Number.parseFloat(String(amount))).toSignificantDigits(15).toDP(2, Decimal.ROUND_DOWN)
  const figures = exact.abs().toFixed(2).replace('.', '')
  if (figures.length > units.length) return `${exact.toFixed(2)}元`

  const words = figures
    .replace(/\d/g, (figure, place: number) => digits[Number(figure)]! + units.at(place - figures.length)!)
    .replace(/零角零分$/, '整')
    .replace(/零[仟佰拾]/g, '零')
    .replace(/零{2,}/g, '零')
    .replace(/零(?=[亿万元])/g, '')
    .replace('亿万', '亿')
    .replace(/^元/, '零元')
  return exact.lt(0) ? `负${words}` : words
}
