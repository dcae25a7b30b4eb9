import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { useContent } from '@/common/content'
import { choicesOf, runAction, useList, usePagedList, withPresent } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'
import { required } from '@/core/helpers/texts'
import { alreadyDone, mapData, notSent, type CallResult } from '@/core/request'
import { loadLabels } from '../../labels'
import { courseNatures, loadCourseChoices } from '../courseChoices'
import {
  deleteSchedule,
  loadCities,
  loadSchedule,
  loadSchedules,
  markFull,
  moveSchedule,
  noBargaining,
  saveSchedule,
  scheduleStates,
  shelfStates,
  shelveSchedule,
  yesNo,
  type ScheduleForm,
  type ScheduleQuery,
  type ScheduleRow,
} from './schedules.api'

const blank = (courseId: number | ''): ScheduleForm => ({
  id: '',
  courseId,
  city: '',
  courseCost: '',
  applyMoney: '',
  applyMoneyDepict: '',
  lowerPrice: '',
  lowerPriceDepict: '',
  totalNum: '',
  openCondition: '',
  tailType: '',
  hotelName: '',
  coordinate: '',
  signScope: '',
  isCoupon: '1',
  isBargain: '',
  isSafflower: '1',
  courseBargainingRules: noBargaining(),
  applyStartTime: '',
  applyEndTime: '',
  classStartTime: '',
  classEndTime: '',
  onlineUrl: '',
  learningMaterials: '',
  batchNo: '',
  labelIds: [],
})

const costPattern = /^(0|[1-9]\d{0,7})(\.\d{0,2})?$/
export const conditionPattern = /^(0(\.\d{1,3})?|1(\.0{1,3})?)$/

const rules = {
  courseId: required('请选择课程', 'change'),
  city: required('请选择上课城市', 'change'),
  courseCost: [required('请填写成本价'), { pattern: costPattern, message: '成本价只能是数字', trigger: 'blur' }],
  applyMoney: required('请填写预付金额'),
  totalNum: required('请填写参团人数'),
  openCondition: [
    required('请填写开团条件'),
    { pattern: conditionPattern, message: '开团条件只能是数字,并在0-1之间', trigger: 'blur' },
  ],
  tailType: required('请填写支付尾款类型'),
  applyStartTime: required('请选择报名开始时间', 'change'),
  applyEndTime: required('请选择报名结束时间', 'change'),
  classStartTime: required('请选择上课开始时间', 'change'),
  classEndTime: required('请选择上课结束时间', 'change'),
}

function faultOf(form: ScheduleForm) {
  const { startTime, endTime } = form.courseBargainingRules
  const periods = [
    ['报名', form.applyStartTime, form.applyEndTime],
    ['上课', form.classStartTime, form.classEndTime],
    ['砍价', startTime, yesNo.is(form.isBargain, 'yes') && endTime],
  ] as const
  const turned = periods.find(([, start, end]) => start && end && end < start)
  return turned && `${turned[0]}结束时间不能早于开始时间`
}

/** The runs of the course that the route names, or of all courses. */
export function useSchedules() {
  const route = useRoute()
  const opened = idFrom(route.params.courseId) || ''
  const courses = useList(loadCourseChoices)
  const list = usePagedList({
    load: loadSchedules,
    defaults: (): ScheduleQuery => ({ courseId: opened }),
  })

  /** People have paid for their places. */
  async function lossWith(row: ScheduleRow) {
    await list.refresh()
    const { applyNum } = list.rows.find(({ id }) => id === row.id) ?? row
    return mapData(list.failed ? notSent : alreadyDone, () => applyNum > 0 && `该排期已有 ${applyNum} 人报名。`)
  }

  const change = (title: string, question: string, send: () => Promise<CallResult<unknown>>) =>
    runAction({ askTitle: title, ask: question, send, okText: '操作成功', after: list.reload })
  const isShelved = ({ isGrounding }: ScheduleRow) => shelfStates.is(isGrounding, 'onShelf')

  const schedules = useContent<ScheduleRow, ScheduleForm>({
    what: '排期',
    titles: { add: '新增', edit: '编辑' },
    list,
    form: {
      blank: () => blank(list.query.courseId),
      load: ({ id }) => loadSchedule(id),
      check: faultOf,
      rules,
      invalidText: '请提交完整信息!',
      async save(form) {
        const { courseId } = form
        const result = await saveSchedule(form)
        if (result.ok) list.query.courseId = courseId // the list then shows it
        return result
      },
      labels: {
        city: '开课城市',
        price: '价格',
        lowerPrice: '老客户价格',
        openCondition: '开团条件',
        hotelName: '酒店名称',
        courseBargainingRules: '砍价规则',
        applyStartTime: '报名开始时间',
        applyEndTime: '报名结束时间',
        classStartTime: '上课开始时间',
        classEndTime: '上课结束时间',
        labelIds: '标签',
      },
      texts: {
        courseBargainingRules: () => undefined,
        price: ({ courseCost, totalNum, applyMoney, tailType }: ScheduleForm) =>
          `成本价${courseCost}，${totalNum}人，预付${applyMoney}，尾款${tailType}`,
      },
      together: {
        price: ['courseCost', 'totalNum', 'applyMoney', 'applyMoneyDepict', 'tailType'],
        applyStartTime: ['applyEndTime'],
        classStartTime: ['classEndTime'],
      },
    },
    actions: [
      {
        text: (row) => (isShelved(row) ? '下架' : '上架'),
        run: (row) => change('上下架', '确认操作该条数据吗？', () => shelveSchedule(row.id, isShelved(row) ? 0 : 1)),
      },
      {
        text: '爆满',
        disabled: ({ status }) => !scheduleStates.is(status, 'running'),
        run: ({ id }) => change('爆满', '确认该排期已经爆满吗？', () => markFull(id)),
      },
    ],
    remove: {
      askTitle: '删除',
      ask: '确认删除该条数据吗？',
      loss: lossWith,
      send: (row) => deleteSchedule(row.id),
      okText: '删除成功',
    },
  })

  const { dialog } = schedules
  const cities = useList(loadCities, { when: () => dialog.visible })
  const labels = useList(loadLabels)
  const courseOptions = computed(() => choicesOf(courses.rows, 'courseName', 'id'))

  return {
    list,
    schedules,
    move: ({ id }: ScheduleRow, way: 'up' | 'down') =>
      runAction({ send: () => moveSchedule(id, way), okText: '修改顺序成功', after: list.reload }),
    searchedCourses: computed(() => withPresent(courseOptions.value, list.query.courseId)),
    courses: computed(() => withPresent(courseOptions.value, dialog.form.courseId)),
    cities: computed(() => withPresent(choicesOf(cities.rows, 'cityName', 'id'), dialog.form.city)),
    labels: computed(() => choicesOf(labels.rows, 'value', 'id')),
    /** Members get into a course by WeChat with a code. */
    hasInviteCodes: computed(() => {
      const course = courses.rows.find(({ id }) => id === dialog.form.courseId)
      return courseNatures.is(course?.courseProperties, 'byWeChat')
    }),
  }
}
