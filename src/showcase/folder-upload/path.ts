/** Where folders of pictures become cases. */
export const folderUploadPath = '/caseFolderUpload'
