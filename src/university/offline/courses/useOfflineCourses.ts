import { computed } from 'vue'
import { useRouter } from 'vue-router'
import { useContent } from '@/common/content'
import { choicesOf, useList, usePagedList, withPresent } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import { loadSchedules } from '../schedules/schedules.api'
import {
  deleteCourse,
  loadCategories,
  loadCourse,
  loadCourses,
  loadCourseTypes,
  loadHeadTeachers,
  loadLecturers,
  saveCourse,
  type CourseForm,
  type OfflineCourse,
} from './offlineCourses.api'

const lossWith = async ({ id }: OfflineCourse) =>
  mapData(
    await loadSchedules({ courseId: id, pageNumber: 1, pageSize: 10 }),
    ({ totalElements: count }) => count > 0 && `该课程还有 ${count} 个排期。`,
  )

const blank = (): CourseForm => ({
  id: '',
  courseName: '',
  referencePrice: '',
  courseType: '',
  courseClassify: '',
  score: '',
  virtualNum: '',
  lecturerArr: [],
  headmaster: '',
  picUrl: '',
  shareUrl: '',
  courseProperties: '',
  categoryTypes: '',
  courseDetail: '',
  videos: [],
  audio: [],
  status: '1',
})

export const pricePattern = /^(0|[1-9]\d{0,5})(\.\d{0,2})?$/
export const scorePattern = /^(4(\.\d{1,3})?|5(\.0{1,3})?)$/

export function useOfflineCourses() {
  const router = useRouter()
  const list = usePagedList({
    load: loadCourses,
    defaults: () => ({ courseName: '' }),
  })
  const courses = useContent<OfflineCourse, CourseForm>({
    what: '课程',
    titles: { add: '新增', edit: '编辑' },
    list,
    form: {
      blank,
      load: ({ id }) => loadCourse(id),
      rules: {
        courseName: required('请填写课程名称'),
        referencePrice: [
          required('请填写参考价'),
          { pattern: pricePattern, message: '参考价只能是数字', trigger: 'blur' },
        ],
        courseType: required('请填写课程类型', 'change'),
        score: [
          required('请填写评分'),
          { pattern: scorePattern, message: '评分只能是数字,并在4-5之间', trigger: 'blur' },
        ],
        courseClassify: required('请填写课程二级分类', 'change'),
        picUrl: required('请选择图片', 'change'),
        courseProperties: required('请选择课程性质', 'change'),
        categoryTypes: required('请选择图文格式', 'change'),
      },
      invalidText: '请提交完整信息!',
      save: saveCourse,
      labels: {
        courseName: '课程名称',
        referencePrice: '参考价',
        score: '评分',
        lecturerArr: '讲师',
        headmaster: '班主任',
        picUrl: '封面',
        shareUrl: '分享背景图',
        courseDetail: '详情',
      },
    },
    actions: [{ text: '排期管理', run: ({ id }) => router.push({ name: 'vipSchedule', params: { courseId: id } }) }],
    remove: {
      askTitle: '删除',
      ask: '确认删除该课程吗？',
      loss: lossWith,
      send: (course) => deleteCourse(course.id),
      okText: '删除成功',
    },
  })

  const { dialog } = courses
  const whenOpen = { when: () => dialog.visible }
  const types = useList(loadCourseTypes, whenOpen)
  const categories = useList(loadCategories, whenOpen)
  const lecturers = useList(loadLecturers, whenOpen)
  const headTeachers = useList(loadHeadTeachers, whenOpen)

  return {
    list,
    courses,
    types: computed(() => withPresent(choicesOf(types.rows, 'typeName', 'id'), dialog.form.courseType)),
    categories: computed(() => withPresent(choicesOf(categories.rows, 'className', 'id'), dialog.form.courseClassify)),
    lecturers: computed(() =>
      dialog.form.lecturerArr.reduce(
        (options, id) => withPresent(options, id),
        choicesOf(lecturers.rows, 'name', 'id'),
      ),
    ),
    headTeachers: computed(() => withPresent(choicesOf(headTeachers.rows, 'name', 'id'), dialog.form.headmaster)),
  }
}
