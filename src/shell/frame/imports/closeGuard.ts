const reasons = new Map<string, () => boolean>()

function guard(event: Event) {
  if ([...reasons.values()].some((isBusy) => isBusy())) event.preventDefault()
}

/** Keeps the window from closing and reloading. One guard for each who imports: it outlives the frame, as imports do. */
export function holdWindowWhile(who: 'importWindow' | 'stageLists', isBusy: () => boolean) {
  reasons.set(who, isBusy)
  window.addEventListener('beforeunload', guard)
}
