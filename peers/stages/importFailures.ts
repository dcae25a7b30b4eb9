import { picture } from '../demoFiles'
import { ok, refuse, route } from '../kernel/endpoint'

const reasons = ['文件已损坏，无法读取', '图像服务器磁盘空间不足', '文件名与已导入的照片重复']

/** The files of an import that the studio's image server refused. */
export const importFailureEndpoints = [
  route<{ id?: string }>('post', 'imgServerMonitor/getErrorRecords', ({ body }) => {
    if (!body.id) return refuse('没有找到导入记录')
    return ok(
      reasons.map((errorReason, index) => {
        const name = `DSC_${1204 + index * 7}`
        // a damaged file has no picture
        const offlineImg = index ? picture('child', name) : null
        return { filePath: `D:\\照片\\初修\\${name}.jpg`, errorReason, offlineImg, offlineThumbnail2: offlineImg }
      }),
    )
  }),
]
