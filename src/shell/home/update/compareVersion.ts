/** 1 when `a` is the newer of two numbers such as "2.10.0", -1 when `b` is. What is no number makes no difference. */
export function compareVersion(a: string, b: string) {
  const left = a.split('.').map(Number)
  const right = b.split('.').map(Number)
  for (let part = 0; part < Math.max(left.length, right.length); part++) {
    const difference = (left[part] ?? 0) - (right[part] ?? 0)
    if (difference) return Math.sign(difference)
  }
  return 0
}
