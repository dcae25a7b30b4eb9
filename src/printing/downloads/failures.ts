import type { HostError } from '@/core/host'

/** What is wrong lies in the archive: going on where it broke off wouldn't help. */
export class Damage extends Error {}

export const badLink = () => new Damage('文件链接异常')
export const badSize = () => new Damage('文件大小异常')

/** Nobody answers; what can wait tries again by itself. */
export const isLineBroken = ({ code }: HostError) => /^E(CONN|HOST|NET|TIMEDOUT|NOTFOUND|AI_|PIPE)/.test(code ?? '')

/** A failure of the host in the user's words. */
export function explained(error: HostError): Error {
  const { code, status } = error
  if (status === 404) return badLink()
  if (status === 416) return badSize()
  if (code === 'DAMAGED') return new Damage('文件内容校验失败')
  if (code === 'HTTP') return new Error(`服务器拒绝了下载（${status}），请稍后重试`)
  if (code === 'ENOSPC') return new Error('当前磁盘空间不足,请选择其他磁盘下载')
  if (/^E(PERM|ACCES|ROFS)$/.test(code ?? '')) return new Error('当前下载目录没有文件写入权限，请选择其他下载目录')
  if (isLineBroken(error)) return new Error('网络连接中断，请检查网络后重试')
  return error
}
