export { default as AddVideo, type VideoEntry } from './AddVideo.vue'
export { directUpload, loadUploadPolicy, postToStorage } from './cloud'
export { compressImage } from './compressImage'
export { withThumbnail } from './thumbnail'
export { pictureRules, refusalOf, videoRules, type FileRules } from './fileRules'
export { default as UploadButton } from './UploadButton.vue'
export { mediaDefinitions, uploadMedia, type StoredMedia } from './media'
export { default as PictureField } from './PictureField.vue'
export { default as PictureCropper } from './PictureCropper.vue'
export { default as VideoDialog } from './VideoDialog.vue'
export { default as VideoField } from './VideoField.vue'
export {
  editorReply,
  storedReply,
  uploadTo,
  uploadToMarketing,
  type StoredFile,
  type Upload,
  type UploadOptions,
} from './upload'
export { uploadWithCopies, usePictureCopies, type PictureLists } from './pictureCopies'
