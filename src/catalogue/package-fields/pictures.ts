import { directUpload, type FileRules } from '@/common/uploads'

const most = 5
const isTooLarge = ({ size }: File) => size > 5 * 1024 ** 2

const displayRules: Partial<FileRules> = {
  refusal: (file) => {
    if (!['image/jpeg', 'image/png'].includes(file.type)) return '上传图片只能是 JPEG或PNG 格式!'
    return isTooLarge(file) ? '上传图片大小不能超过 5MB!' : undefined
  },
  tooMany: (chosen, present) =>
    `当前限制选择 ${most} 个文件，本次选择了 ${chosen} 个文件，共选择了 ${chosen + present} 个文件`,
}
const detailRules: Partial<FileRules> = {
  types: ['image/*'],
  refusal: (file) => (isTooLarge(file) ? '上传头像图片大小不能超过 5M!' : undefined),
}

/**
 * What a `PictureField` needs for the two kinds of pictures that a package has.
 *
 *     <PictureField v-model="form.imgUrls" v-bind="displayPictures" />
 */
export const displayPictures = { upload: directUpload('t_sorvane_sery', 'cover_url'), max: most, rules: displayRules }
export const detailPictures = {
  upload: directUpload('t_sorvane_sery', 'sery_details'),
  max: Infinity,
  rules: detailRules,
}
