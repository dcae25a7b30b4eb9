import type { Area } from '../../common/area'
import { categoryEndpoints } from './categories'
import { courseEndpoints } from './courses'
import { lessonEndpoints } from './lessons'
import { coursesMenu } from './menu'
import { seedCourses } from './seed'
import { seedStudies } from './seedStudies'

/** Courses of films and sound, which staff study in the client. */
export const courses: Area = {
  name: 'courses',
  seeds: { courses: seedCourses, studies: seedStudies },
  menu: coursesMenu,
  endpoints: { openPlatform: [...categoryEndpoints, ...courseEndpoints, ...lessonEndpoints] },
}
