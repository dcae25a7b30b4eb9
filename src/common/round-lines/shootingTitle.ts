const digits = '零一二三四五六七八九'
const places = ['', ...'十百千万十百千亿十百千万十百千亿'.split('')]

/** A whole number in Chinese numerals: 12 is 十二. */
export function chineseNumeral(number: number) {
  if (!number) return '零'
  return String(number)
    .split('')
    .map((digit, index, { length }) => digits[Number(digit)]! + places[length - 1 - index])
    .join('')
    .replaceAll(/零[千百十]/g, '零')
    .replaceAll('十零', '十')
    .replaceAll(/零+/g, '零')
    .replaceAll(/零([亿万])/g, '$1')
    .replaceAll('亿万', '亿')
    .replace(/零$/, '')
    .replace(/^一十/, '十')
}

export const shootingTitle = (growNum: number) => `第${chineseNumeral(growNum)}次拍摄`
