import type { Jodit } from 'jodit'
import { opens } from '@/common/uploads/fileRules'
import { editorReply, uploadTo, type Upload, type UploadOptions } from '@/common/uploads/upload'
import { cleanHtml } from '@/core/blocks/cleanHtml'
import { toast } from '@/core/feedback'
import { linkTo } from '@/core/helpers/webAddress'
import { settings } from '@/core/settings'
import type { Arrivals } from './useArrivals'

type Options = NonNullable<Parameters<typeof Jodit.make>[1]>

const uploadPicture = uploadTo('sorvane/file/img/100', {
  baseUrl: () => settings.openPlatformBaseUrl,
  formField: 'upfiles',
  envelope: editorReply,
})
const uploadAnyFile = uploadTo('', {
  baseUrl: () => settings.editorUploadUrl,
  formField: 'upload',
  envelope: editorReply,
})

/** Fonts of the staff's computers, before the kit's own. */
const fonts = {
  SimSun: '宋体',
  NSimSun: '新宋体',
  FangSong: '仿宋',
  KaiTi: '楷体',
  FangSong_GB2312: '仿宋_GB2312',
  KaiTi_GB2312: '楷体_GB2312',
  SimHei: '黑体',
  STXihei: '华文细黑',
  STKaiti: '华文楷体',
  STSong: '华文宋体',
  STZhongsong: '华文中宋',
  STFangsong: '华文仿宋',
  STCaiyun: '华文彩云',
  STHupo: '华文琥珀',
  STLiti: '华文隶书',
  STXingkai: '华文行楷',
  STXinwei: '华文新魏',
  FZShuTi: '方正舒体',
  FZYaoti: '方正姚体',
  MingLiU: '细明体',
  PMingLiU: '新细明体',
  'Microsoft YaHei': '微软雅黑',
  'Microsoft JhengHei': '微软正黑',
  'Arial Black': 'Arial Black',
  'PingFangSC-Regular, sans-serif': 'PingFangSC-Regular, sans-serif',
}

const styles = 'bold italic underline strikethrough brush eraser'
const blocks = 'ul ol outdent indent align'

/**
 * Everything that comes in passes through `clean`. Beyond that the kit tidies nothing: stored articles come from several
 * editors and hold much that it wouldn't have written itself.
 */
const cleaned = (clean: (html: string) => string): Options => ({
  cleanHTML: {
    sanitizer: clean,
    collapseEmptyValueToEmptyString: true,
    denyTags: false,
    removeEmptyElements: false,
    fillEmptyParagraph: false,
    replaceNBSP: false,
    replaceOldTags: false,
    sandboxIframesInContent: false,
  },
})

const common: Options = {
  language: 'zh_cn',
  i18n: { zh_cn: { Src: '地址', Title: '标题', Alternative: '替代文字', 'Alternative text': '替代文字', URL: '网址' } },
  link: { noFollowCheckbox: false, modeClassName: undefined },
  events: {
    applyLink: (_: unknown, link: HTMLAnchorElement) => (link.href = linkTo(link.getAttribute('href')!)),
    afterOpenPopup: ({ container }: { container: HTMLElement }) =>
      container.querySelector<HTMLElement>('[name=url]')?.focus(),
  },
  toolbarAdaptive: false,
  toolbarButtonSize: 'small',
  showCharsCounter: false,
  showWordsCounter: false,
  showXPathInStatusbar: false,
  askBeforePasteHTML: false,
  askBeforePasteFromWord: false,
  sourceEditor: 'area',
  beautifyHTML: false,
  imageProcessor: { replaceDataURIToBlobIdInView: false }, // pasted pictures are uploaded instead
  imageDefaultWidth: undefined,
  image: { editLink: false, editClass: false, editId: false, editStyle: false, useImageEditor: false },
}

/** For short texts; keeps everything that is pasted. */
const lightOptions = (): Options => ({
  ...common,
  buttons: `paragraph fontsize ${styles} | ${blocks} | link image table | undo redo fullsize`.split(' '),
  ...cleaned(cleanHtml),
})

/** With everything the kit offers. Pictures take the size that the page gives them. */
const fullOptions = (): Options => ({
  ...common,
  buttons: [
    `source | undo redo find | paragraph font fontsize lineHeight | ${styles} superscript subscript | ${blocks}`,
    '| link image file video table hr symbols | print fullsize',
  ].flatMap((line) => line.split(' ')),
  controls: { font: { list: fonts } },
  allowResizeTags: new Set(['table', 'video', 'iframe']),
  image: { ...common.image, editSize: false },
  ...cleaned(cleanWithoutSizes),
})

function cleanWithoutSizes(html: string): string {
  const { body } = new DOMParser().parseFromString(cleanHtml(html), 'text/html')
  for (const picture of body.querySelectorAll('img')) {
    picture.removeAttribute('width')
    picture.removeAttribute('height')
    picture.style.removeProperty('width')
    picture.style.removeProperty('height')
    if (!picture.getAttribute('style')) picture.removeAttribute('style')
  }
  return body.innerHTML
}

/** The editor's options, how it cleans what comes in, and how it stores a file. */
export function editorSetup(isFull: boolean, maxMb: number, arrivals: Arrivals) {
  const store = isFull ? storing(uploadAnyFile, Infinity, arrivals) : storing(uploadPicture, maxMb, arrivals)
  const options = { ...(isFull ? fullOptions() : lightOptions()), uploader: uploader(store, arrivals) }
  return { options, clean: isFull ? cleanWithoutSizes : cleanHtml, store }
}

const storing =
  (upload: Upload, maxMb: number, { refused }: Arrivals) =>
  async (file: File, options?: UploadOptions) => {
    const isTooLarge = file.size > maxMb * 1024 ** 2
    const isBroken = !isTooLarge && !(await opens(file))
    if (isTooLarge) toast.error(`图片大小不能超过 ${maxMb}MB!`)
    if (isBroken) toast.error(`${file.name} 不是可以打开的图片`)
    const result = isTooLarge || isBroken ? undefined : await upload(file, options)
    if (result?.ok) return result.data.url
    refused()
    return undefined
  }

/** Sends the files that the user inserts, pastes or drops, one after another. */
function uploader(store: ReturnType<typeof storing>, { arrive }: Arrivals): Options['uploader'] {
  async function send(form: FormData, showProgress: (percent: number) => void) {
    const files = [...form.values()].filter((value) => value instanceof File)
    const stored: { url: string; isPicture: boolean }[] = []
    for (const file of files) {
      const url = await store(file, { onProgress: (share) => showProgress(share * 100) })
      if (url) stored.push({ url, isPicture: file.type.startsWith('image/') })
    }
    showProgress(100)
    const data = {
      baseurl: '',
      files: stored.map(({ url }) => url),
      isImages: stored.map(({ isPicture }) => isPicture),
    }
    return { success: true, time: '', data }
  }
  return {
    url: 'own', // without one the kit takes no files
    customUploadFunction: (form: FormData, showProgress: (percent: number) => void) =>
      arrive(() => send(form, showProgress)),
  }
}
