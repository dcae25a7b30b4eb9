/** Keeps the window from closing and reloading. One guard per page: it outlives the frame, as imports do. */
export function holdWindowWhile(isBusy: () => boolean) {
  window.onbeforeunload = (event) => {
    if (isBusy()) event.preventDefault()
  }
}
