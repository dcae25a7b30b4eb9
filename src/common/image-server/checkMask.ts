import { ElLoading } from 'element-plus'

let mask: ReturnType<typeof ElLoading.service> | undefined

/** The one full-screen mask over an image-server check; screens may hide it by its class when they give up waiting. */
export function openCheckMask() {
  mask = ElLoading.service({
    lock: true,
    text: '服务器检测中...',
    background: 'rgba(0, 0, 0, 0.7)',
    customClass: 'checkServerLoading',
  })
}

export function closeCheckMask() {
  mask?.close()
  mask = undefined
}
