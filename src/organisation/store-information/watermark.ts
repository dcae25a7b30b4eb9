import { settings } from '@/core/settings'
import type { StoreForm } from './store'

export type Watermark = Pick<StoreForm, 'watermarkFont' | 'watermarkTransparent' | 'watermarkFontSize'>

const samplePicture = '/sample/original/202003/sampleLibrary/SWP_4101.jpg'

function urlSafeBase64(text: string) {
  const bytes = String.fromCodePoint(...new TextEncoder().encode(text))
  return btoa(bytes).replaceAll('+', '-').replaceAll('/', '_')
}

/** The sample photograph with the watermark tiled over it, which the storage draws by these parameters. */
export function previewAddress({ watermarkFont, watermarkTransparent, watermarkFontSize }: Watermark) {
  const font = 'd3F5LXplbmhlaQ' // wqy-zenhei
  const text = urlSafeBase64(watermarkFont)
  const watermark = `type_${font},size_${watermarkFontSize},text_${text},fill_1,t_${watermarkTransparent},rotate_45`
  return `${settings.samplePictureHost}${samplePicture}?x-oss-process=image/resize,p_35/watermark,${watermark}`
}

export function missingForPreview({ watermarkFont, watermarkTransparent, watermarkFontSize }: Watermark) {
  if (!watermarkFont) return '请补充水印文字'
  if (watermarkTransparent === '') return '请补充透明度'
  return watermarkFontSize === '' ? '请补充文字大小' : undefined
}
