import { demoFilm, picture, planArchive, type Motif } from '../../demo-files'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { fileTypes } from './records'

type FileLine = [fileName: string, kind: keyof typeof fileTypes, url: string, kilobytes: number]
const poster = (name: string, motif: Motif, kilobytes: number): FileLine => [
  `${name}.svg`,
  'picture',
  picture(motif, name),
  kilobytes,
]
const plan = (name: string, motif: Motif, kilobytes: number): FileLine => [
  `${name}.zip`,
  'other',
  planArchive(motif, name),
  kilobytes,
]

const atTop: FileLine[] = [plan('新员工入职资料', 'frame', 1536), ['门店宣传片.mp4', 'film', demoFilm, 1176]]
const folders: Record<string, FileLine[]> = {
  活动海报: [
    poster('六一亲子季', 'child', 842),
    poster('母亲节全家福', 'family', 1023.6),
    poster('周年店庆', 'gift', 655),
  ],
  培训资料: [['引导师示范.mp4', 'film', demoFilm, 1176], plan('化妆造型手册', 'scene', 5324)],
  合同模板: [],
}

export function seedFiles({ collection }: Studio) {
  const files = collection('libraryFiles')
  const common = { storeId: 1, clerkId: 1 }
  let hours = 700
  function put(parentId: number, [fileName, kind, url, kilobytes]: FileLine) {
    hours -= 31
    return files.insert({
      ...common,
      parentId,
      fileName,
      fileType: fileTypes[kind],
      fileSize: Math.round(kilobytes * 1024),
      url,
      createTime: minutesAgo(hours * 60),
    })
  }
  for (const [folderName, lines] of Object.entries(folders)) {
    const folder = put(0, [folderName, 'folder', '', 0])
    for (const line of lines) put(folder.id, line)
  }
  for (const line of atTop) put(0, line)
}
