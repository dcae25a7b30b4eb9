import { computed } from 'vue'
import { useRouter } from 'vue-router'
import { categoryTree, useContent } from '@/common/content'
import { isOperator } from '@/common/roles'
import { toCategoryOptions } from '@/common/trees/treeOptions'
import { lossOfAll, useAnswer, useList, usePagedList, type Loss } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { required } from '@/core/helpers/texts'
import { whileBusy } from '@/core/presses'
import { loadCategories } from '../categories/categories.api'
import { loadExams } from '../exams/exams.api'
import type { Side } from '../sides'
import {
  courseTypes,
  deleteCourse,
  isFilmCourse,
  loadCourse,
  loadCourses,
  saveCourse,
  type Course,
  type CourseForm,
  type CourseQuery,
} from './courses.api'

/** Where a new course is filed unless the user chooses another place. */
const usualCategory = [2, 9]

/** A running exam asks the questions of its course, and whoever watches its lessons has come some way. */
async function lossWith({ id, courseName, studyNum }: Course): Loss {
  const exams = await loadExams({ examName: '', pageNum: 1, pageSize: 1000 })
  const now = formatDate(Date.now(), momentPattern)
  const running = exams.ok && exams.data?.list?.find((exam) => exam.courseId === id && exam.validEndTime > now)
  const found = running
    ? `考试“${running.examName}”正在使用该课程的题目。`
    : studyNum > 0 && `已有 ${studyNum} 人学习“${courseName}”。`
  return lossOfAll([exams], found)
}

/** The courses of one side with their editor; the operator's people look at those of the stores, too. */
export function useCourses() {
  const ownSide: Side = isOperator() ? 'A' : 'B'
  const list = usePagedList({
    load: loadCourses,
    defaults: (): CourseQuery => ({ keyword: '', categoryId: [], belongType: ownSide }),
    paging: 'list',
  })
  const side = computed(() => list.query.belongType)
  const otherSide = computed((): Side => (side.value === 'A' ? 'B' : 'A'))
  function changeSide() {
    Object.assign(list.query, { belongType: otherSide.value, categoryId: [] })
    return list.changePage(list.page)
  }

  const filed = useList(() => loadCategories(side.value === ownSide ? undefined : side.value), {
    about: () => side.value,
  })
  const categories = computed(() => toCategoryOptions(categoryTree(filed.rows)))

  const isThere = ([first, second]: number[]) =>
    filed.rows.some(({ id, parentId }) => id === second && parentId === first)

  let isAddition = false
  const courses = useContent<Course, CourseForm>({
    what: '课程',
    list,
    form: {
      blank: () => ({
        courseType: courseTypes.codes.film,
        courseName: '',
        selectedCategory: isThere(usualCategory) ? usualCategory : [],
        vipValue: 1,
        labelIdList: [],
        recommendNum: 5,
        sort: 1,
        picUrl: '',
        postUrl: '',
        courseDescription: '',
        questionList: [],
      }),
      load: ({ id }) => loadCourse(id),
      rules: {
        courseName: required('请输入课程名称'),
        selectedCategory: required('请选择课程分类', 'change'),
        picUrl: required('请上传课程封面图', 'change'),
      },
      invalidText: '请完善课程信息',
      async save(form, row) {
        const result = await saveCourse(form, row?.id)
        isAddition = result.ok && !row
        return result
      },
      labels: {
        courseType: '课程类型',
        courseName: '课程名称',
        selectedCategory: '课程分类',
        vipValue: '课程所属',
        labelIdList: '标签',
        recommendNum: '推荐值',
        sort: '排序字段',
        picUrl: '封面图片',
        postUrl: '分享海报图片',
        courseDescription: '课程介绍',
        questionList: '题目',
      },
    },
    actions: [
      { text: '查看', run: (course) => openLessons({ course }) },
      {
        text: (course) => (isFilmCourse(course) ? '添加课程视频' : '添加课程音频'),
        run: (course) => openLessons({ course, adds: true }),
      },
    ],
    remove: {
      ask: '此操作将删除课程以及该课程下的所有视频, 是否继续?',
      loss: lossWith,
      send: (course) => deleteCourse(course.id),
      okText: true,
    },
    // a new course stands on the first page
    after() {
      const isNew = isAddition
      isAddition = false
      return isNew ? list.changePage(1) : list.reload()
    },
  })

  async function add() {
    // they may not have come, or a colleague has made the first one since
    if (!filed.rows.length) await whileBusy(filed.reload)
    if (filed.rows.length) await courses.dialog.add()
    else if (!filed.failed) toast.info('您还未创建课程目录,请先创建课程目录再添加课程！')
  }

  const openLessons = useAnswer(() => import('../lessons/CourseLessons.vue'))
  const router = useRouter()
  const openAudits = () => router.push('/tullabeeUniversity/courseAuditor')

  return { ownSide, side, otherSide, changeSide, list, categories, courses, add, openAudits }
}
