export { imageServerAddress } from './imageServer'
export type { ServerStatus } from './imageServer.api'
export { useImageServer } from './useImageServer'
