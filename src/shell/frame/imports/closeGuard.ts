let guard: (event: Event) => void = () => {}

/** Keeps the window from closing and reloading. One guard per page: it outlives the frame, as imports do. */
export function holdWindowWhile(isBusy: () => boolean) {
  window.removeEventListener('beforeunload', guard)
  guard = (event) => {
    if (isBusy()) event.preventDefault()
  }
  window.addEventListener('beforeunload', guard)
}
