import { useSync } from '../cloud/sync'
import { useCloud } from '../cloud/useCloud'
import { useImport } from '../imports/useImport'
import { usePhotoBrowser } from '../photo-browser/usePhotoBrowser'
import type { StageScreen } from '../stage-list/useStageList'
import type { ImportingStage } from '../stages'
import type { RowAction } from './rowAction'

/** The buttons with which the rows of every importing stage begin: 导入, 查看, the cloud, 同步照片/视频. */
export function usePhotoActions(screen: StageScreen<ImportingStage>): RowAction[] {
  return [useImport(screen), usePhotoBrowser(screen), useCloud(screen), useSync(screen)]
}
