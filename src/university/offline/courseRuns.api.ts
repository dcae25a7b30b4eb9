import { storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { mapData } from '@/core/request'
import type { ArticlePlace, ReadingQuery } from '@/materials'

export interface CourseRun {
  id: number
  picUrl: string
  courseName: string
  classStartTime: string
  classEndTime: string
  name: string
}

export async function loadCourseRuns(place: ArticlePlace, { month: time, keyword: key }: ReadingQuery) {
  const query = { ...place, storeId: signedInUser().storeId, type: 2, classType: 3, time, key }
  const found = await storeApi.anyCode.post<{ content: CourseRun[] | null }>('sorvane/findCurriculum', query)
  return mapData(found, ({ content }) => content)
}
