import type { FormRules } from 'element-plus'
import { openPlatform, contentPlatform } from '@/common/apis'
import { required } from '@/core/helpers/texts'
import type { Api } from '@/core/request'

export type Place = 'library' | 'audit'

/** All by which the screens of articles, talk scripts and image-texts differ. */
export interface MaterialKind {
  materialType: 1 | 4 | 5
  what: string
  auditPage: string
  service: Record<Place, Api>
  /** Of the text to search for. */
  label: string
  hint: string
  /** Of the column that shows it. */
  title: Record<Place, string>
  /** Of the dialog. */
  width: string
  rules: Record<Place, FormRules>
  /** Saving leads back to the beginning of the list. */
  restarts?: boolean
}

const syncRule = required('请选择同步素材', 'change')

export const materialKinds = {
  article: {
    materialType: 1,
    what: '文章',
    auditPage: '/articleAudit',
    service: { library: contentPlatform, audit: contentPlatform },
    label: '标题名称',
    hint: '请输入标题',
    title: { library: '文章标题', audit: '文章标题' },
    width: '80%',
    rules: {
      library: {
        coverUrl: required('请添加文章封面', 'change'),
        content: required('请输入标题'),
        summary: required('请输入文章摘要'),
        isSync: syncRule,
      },
      audit: {
        content: required('请输入标题'),
        sourcesDetail: required('请输入详情来源'),
        summary: required('请输入内容摘要'),
      },
    },
  },
  talk: {
    materialType: 5,
    what: '话术',
    auditPage: '/speakingAudit',
    service: { library: contentPlatform, audit: openPlatform },
    label: '话术内容',
    hint: '请输入内容',
    title: { library: '话术内容', audit: '话术内容' },
    width: '50%',
    rules: {
      library: { content: required('请输入内容'), isSync: syncRule },
      audit: { content: required('请输入内容') },
    },
    restarts: true,
  },
  imageText: {
    materialType: 4,
    what: '图文',
    auditPage: '/newsAudit',
    service: { library: openPlatform, audit: openPlatform },
    label: '文字内容',
    hint: '关键词',
    title: { library: '文字内容', audit: '图文内容' },
    width: '65%',
    rules: {
      library: {
        imgUrlList: required('请上传图片', 'change'),
        content: required('请输入内容'),
        isSync: syncRule,
      },
      audit: { imgUrlList: required('请上传图片', 'change'), content: required('请输入内容') },
    },
  },
} satisfies Record<string, MaterialKind>

export type KindName = keyof typeof materialKinds
