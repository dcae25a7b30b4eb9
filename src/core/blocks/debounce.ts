/** Runs once the calls have paused for `wait` milliseconds, with the arguments of the last one. */
export function debounce<Args extends unknown[]>(run: (...args: Args) => unknown, wait: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  return (...args: Args) => {
    clearTimeout(timer)
    timer = setTimeout(() => run(...args), wait)
  }
}
