import { scheduleStates } from '../../../facts/university'
import { ok, refuse, route } from '../../kernel/endpoint'
import { flagOf } from '../../kernel/lists'
import { importReport, linesOf, type BadLine } from '../../kernel/readSheet'
import type { Studio } from '../../kernel/records'
import { cities } from './choices'
import { coursePage } from './courses'
import { readForm } from './forms'
import { placesTaken } from './places'
import { blankSchedule, type CourseSchedule } from './records'
import { servicePage } from './servicePage'

const gone = refuse('该排期不存在或已删除')

/** The runs of one course in their order, or those of all courses. */
const inOrder = ({ collection }: Studio, courseId: unknown) =>
  (courseId
    ? collection('courseSchedules').where({ courseId: Number(courseId) })
    : collection('courseSchedules').all()
  ).toSorted((one, other) => Number(one.courseId) - Number(other.courseId) || one.sort - other.sort)

/** The list names a run's fields in its own way. */
const scheduleRow = (studio: Studio, schedule: Readonly<CourseSchedule>) => ({
  id: schedule.id,
  courseId: schedule.courseId,
  courseName: studio.collection('offlineCourses').find(schedule.courseId)?.courseName ?? '',
  city: cities.find(({ id }) => id === schedule.city)?.cityName ?? '',
  apply_start_time: schedule.applyStartTime,
  apply_end_time: schedule.applyEndTime,
  class_start_time: schedule.classStartTime,
  class_end_time: schedule.classEndTime,
  group_num: schedule.groupNum,
  apply_money: schedule.applyMoney,
  status: schedule.status,
  total_num: schedule.totalNum,
  apply_num: placesTaken(studio, { scheduleId: schedule.id }),
  open_condition: schedule.openCondition,
  is_grounding: schedule.isGrounding,
  browse_record: schedule.browseRecord,
  sort: schedule.sort,
})

const codeTitles = {
  batch_name: '名称',
  code: '邀请码',
  code_url: '链接',
  start_time: '生效时间',
  end_time: '失效时间',
  tips: '使用须知',
}

export const scheduleEndpoints = [
  route('get', 'studio/course/schedule/list', 'everybody', (call) =>
    ok(
      (call.query.courseId ? inOrder(call, call.query.courseId) : []).map(({ id, courseId, groupNum }) => ({
        id,
        courseId,
        group_num: groupNum,
      })),
    ),
  ),
  route('get', 'studio/course/city/list', coursePage, () => ok(cities)),
  route('post', 'studio/course/schedule/lists', coursePage, (call) => {
    const rows = inOrder(call, call.body.courseId).map((schedule) => scheduleRow(call, schedule))
    return ok(servicePage(rows, call.body))
  }),
  route('get', 'studio/course/schedule/findById/:id', coursePage, ({ collection, params }) => {
    const schedule = collection('courseSchedules').find(params.id)
    return schedule ? ok(schedule) : gone
  }),
  route('post', 'studio/course/schedule/save', coursePage, (call) => {
    const { collection, body } = call
    const form = readForm(body, blankSchedule)
    const course = collection('offlineCourses').find(form.courseId)
    if (!course) return refuse('该课程不存在或已删除')
    if (!form.city || !form.classStartTime || !form.classEndTime) return refuse('请填写完整的排期信息')
    const schedules = collection('courseSchedules')
    if (body.id) return schedules.patch(body.id, form) ? ok() : gone
    const sort = (inOrder(call, course.id).at(-1)?.sort ?? 0) + 1
    const groupNum = `${course.courseName}第${sort}期`
    schedules.insert({ ...form, groupNum, status: scheduleStates.running, isGrounding: 0, sort, browseRecord: 0 })
    return ok()
  }),
  route('post', 'studio/course/schedule/del/:id', coursePage, (call) => {
    const schedule = call.collection('courseSchedules').find(call.params.id)
    if (!schedule) return gone
    if (placesTaken(call, { scheduleId: schedule.id })) return refuse('该排期已有人报名，不能删除')
    call.collection('courseSchedules').remove(schedule.id)
    return ok()
  }),
  route('post', 'studio/course/schedule/update/:id/:isGrounding', coursePage, ({ collection, params }) => {
    const isGrounding = flagOf(params.isGrounding)
    return collection('courseSchedules').patch(params.id, { isGrounding }) ? ok() : gone
  }),
  route('post', 'studio/course/schedule/baoman/:id', coursePage, ({ collection, params }) => {
    const schedule = collection('courseSchedules').find(params.id)
    if (!schedule) return gone
    if (schedule.status !== scheduleStates.running) return refuse('只有正在进行的排期可以设为爆满')
    collection('courseSchedules').patch(schedule.id, { status: scheduleStates.full })
    return ok()
  }),
  /** Changes places with its neighbour: `type` 1 up, 0 down. */
  route('post', 'studio/course/move', coursePage, (call) => {
    const schedules = call.collection('courseSchedules')
    const schedule = schedules.find(call.body.id)
    if (!schedule) return gone
    const isUp = Number(call.body.type) === 1
    const all = inOrder(call, schedule.courseId)
    const neighbour = all[all.findIndex(({ id }) => id === schedule.id) + (isUp ? -1 : 1)]
    if (!neighbour) return refuse(isUp ? '已经是第一个排期' : '已经是最后一个排期')
    schedules.patch(schedule.id, { sort: neighbour.sort })
    schedules.patch(neighbour.id, { sort: schedule.sort })
    return ok()
  }),

  /** The reply names the batch that the codes have become. */
  route('post', 'sorvane/file/csv', coursePage, async ({ collection, form }) => {
    const lines = await linesOf(form.get('upfile'), { titles: codeTitles, needed: ['code'] })
    if (!lines?.length) return refuse('文件中没有“邀请码”一列，或其中没有内容')
    const known = collection('inviteCodes')
    const codes = new Set<string>()
    const badLines: BadLine[] = []
    const batch_no = `YQ${1001 + known.all().length}`
    for (const { rowNum, line } of lines) {
      const reason = (!line.code && '缺少邀请码') || (codes.has(line.code) && `邀请码${line.code}重复`)
      if (reason) {
        badLines.push({ rowNum, reason })
        continue
      }
      codes.add(line.code)
      known.insert({ ...line, batch_no, is_use: '0' })
    }
    const report = importReport(`成功导入${codes.size}个邀请码`, badLines)
    return codes.size ? ok(batch_no, report) : refuse(report)
  }),
  route('post', 'studio/course/inviteCode/list', coursePage, ({ collection, body }) => {
    const batch_no = collection('courseSchedules').find(body.scheduleId)?.batchNo
    return ok(servicePage(batch_no ? collection('inviteCodes').where({ batch_no }) : [], body))
  }),
]
