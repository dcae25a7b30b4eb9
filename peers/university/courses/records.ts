/** A course; its lessons, questions and comments are records of their own. A blank names the fields of a form. */
export const blankCourse = {
  /** 1 films, 2 sound. */
  courseType: 1,
  courseName: '',
  labelIdList: [] as number[],
  recommendNum: 5,
  sort: 1,
  picUrl: '',
  postUrl: '',
  courseDescription: '',
}

export interface Course extends Readonly<typeof blankCourse> {
  id: number
  storeId: number
  /** Of the second level; the one above it follows from its record. */
  categoryId2: number
  /** 1 for everybody, 2 for those who pay, 3 for franchises. */
  vip: number
  clerkId: number
  createTime: string
}

export const blankLesson = { courseName: '', credit: 0, sort: 5, recommendNum: 5, picUrl: '' }

/** The page calls its id `courseId`. */
export interface Lesson extends Readonly<typeof blankLesson> {
  id: number
  /** The course. */
  categoryId3: number
  courseDetail: string
  /** Seconds. */
  totalPeriod: number
  mediaIds: number[]
  /** One of `contentAudits`. */
  verifyStatus: number
  clerkId: number
  createTime: string
}

export interface CourseCategory {
  id: number
  storeId: number
  /** 0 or 1. */
  level: number
  categoryName: string
  /** 0 at the top. */
  parentId: number
  sort: number
}

/** What the people of a role may study in their store. */
export interface CategoryGrant {
  id: number
  storeId: number
  roleId: number
  belongType: string
  categoryIds: number[]
}

/** What someone watched of a lesson in a day. */
export interface Study {
  id: number
  userId: number
  /** The lesson. */
  courseId: number
  day: string
  /** By how much the furthest position grew. */
  seconds: number
  /** When the lesson was watched to its end for the first time, if that was on this day. */
  finishedTime: string
  /** What the lesson gave for that. */
  credit: number
  lastTime: string
}

/** Someone may have been watching a lesson since then: it was opened, or its player last told where it stands. */
export interface Playback {
  id: number
  userId: number
  /** The lesson. */
  courseId: number
  since: string
}

/** A day on which someone came to learn. */
export interface LearnerDay {
  id: number
  userId: number
  day: string
  firstTime: string
}

export interface CourseComment {
  id: number
  /** The lesson. */
  courseId: number
  userId: number
  /** From 1 to 5, if any was given. */
  score: number | null
  comment: string
  /** One of `contentAudits`. */
  verifyStatus: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    courses: Course
    lessons: Lesson
    courseCategories: CourseCategory
    categoryGrants: CategoryGrant
    studies: Study
    playbacks: Playback
    learnerDays: LearnerDay
    courseComments: CourseComment
  }
}
