import { openPlatform } from '@/common/apis'

/** An entry of the catalogue. */
export interface OfferedLesson {
  courseId: number
  courseName: string
  courseUrl: string
  picUrl: string
  studyNum: number
  score: number | null
  commentNum: number
}
export interface ShownComment {
  profilePicture: string
  userName: string
  createTime: string
  comment: string
}
interface Watched {
  courseId: number
  /** 1 at the end. */
  status: 0 | 1
  /** Where playback stands, in whole seconds. */
  lengthTime: number
}

/** The lessons of a whole course, or the one lesson that a record names. */
export const loadCatalogue = (courseId: string, isBigCourse: string) =>
  openPlatform.get<OfferedLesson[]>('universityApi/course/find/findById', { courseId, isBigCourse })
export const loadComments = (courseId: number) =>
  openPlatform.anyCode.get<{ list: ShownComment[] | null }>('universityApi/course/find/comment', {
    courseId,
    page: 1,
    size: 10,
  })
export const addComment = (courseId: number, comment: string, score: number | null) =>
  openPlatform.post('universityApi/course/add/comment', { courseId, comment, score })

/** Nobody waits for it, and a failure tells the learner nothing. `outlives`: the window is closing. */
export const reportWatched = (watched: Watched, outlives = false) =>
  openPlatform.post('universityApi/course/learning', watched, { outlives, quiet: true })
