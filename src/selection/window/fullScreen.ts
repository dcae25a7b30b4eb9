export const isFullScreen = () => Boolean(document.fullscreenElement)

/** A browser may refuse; the window is still large then. */
export const enterFullScreen = () =>
  void (document.fullscreenEnabled && document.documentElement.requestFullscreen().catch(() => 'refused'))

export const leaveFullScreen = () => void (isFullScreen() && document.exitFullscreen().catch(() => 'left already'))
