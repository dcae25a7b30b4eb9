import { marketing } from '@/common/apis'
import { paths } from '../paths'

export interface Template {
  title: string
  text: string
  kind: number
  editor: string
  /** The logo in the operator's storage. */
  logo: string
}

/**
 * What the kinds are good for that have a page in the customers' app. The invitation's editor offers the free and the paid
 * one.
 */
export const templates: Template[] = [
  {
    title: '呼朋唤友送好礼',
    text: '摄影福利分享平台，在线赠送各种好礼，先领福利再拍照',
    kind: 11,
    editor: paths.invitationEditor,
    logo: '呼朋唤友',
  },
  {
    title: '花絮抢先看',
    text: '精彩拍摄花絮，记录美好瞬间，既是顾客分享首选，更是流量引爆利器。',
    kind: 12,
    editor: paths.filmEditor,
    logo: '花絮抢先看',
  },
  {
    title: '先睹为快',
    text: '匠心客片助力转介绍，千万顾客都是销售，加速流量裂变',
    kind: 10,
    editor: paths.previewEditor,
    logo: '先睹为快',
  },
  {
    title: '一册两本',
    text: '摄影记录完美生活，在线快捷浏览电子客片，顾客随时随地打开美好高光时刻。',
    kind: 14,
    editor: paths.albumEditor,
    logo: '一册两本',
  },
]

const noRight = 10

/** Whether the user may make activities of a kind; undefined when no answer came. */
export async function mayMake(kind: number): Promise<boolean | undefined> {
  const result = await marketing.get(`/renren-fast/common/auth/${kind}`, undefined, {
    okCode: [0, 1, 500, noRight],
    whole: true,
  })
  return result.ok ? Number((result.data as { code?: unknown }).code) !== noRight : undefined
}
