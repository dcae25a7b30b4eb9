/** In how many folders two paths agree, from the innermost on. */
export function likeness(one: string, other: string) {
  const [steps, others] = [one.split('/').reverse(), other.split('/').reverse()]
  const first = steps.findIndex((step, place) => step !== others[place])
  return first < 0 ? steps.length : first
}
