import type { DesktopHost } from './bridge'

/** The desktop host's facilities; undefined in a plain browser, where every feature that needs them stays off. */
export const desktopHost = (): DesktopHost | undefined => window.desktopHost
