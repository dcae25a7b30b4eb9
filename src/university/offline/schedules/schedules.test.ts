import { expect, test } from 'vitest'
import { cellsOf, chooseFiles, dialog, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { universityScreens } from '../../routes'
import { conditionPattern } from './useSchedules'

async function openFor(courseName: string) {
  const { records } = openStudio({ as: '平台运营', beyond: ['inviteCode/list data(*)'] })
  const course = records.collection('offlineCourses').where({ courseName })[0]!
  const runs = () =>
    records
      .collection('courseSchedules')
      .where({ courseId: course.id })
      .toSorted((one, other) => one.sort - other.sort)
  return { course, runs, ...(await openScreen(universityScreens, { route: `/vipSchedule/${course.id}` })) }
}

test('the condition that opens a group is a share', () => {
  expect(['0', '0.5', '1', '1.000'].filter((text) => !conditionPattern.test(text))).toEqual([])
  expect(['10', '1.5', '0.1234'].filter((text) => conditionPattern.test(text))).toEqual([])
})

test('the runs of one course change their order and their states', async () => {
  const { course, runs, sent } = await openFor('影棚布光工作坊')
  expect(sent('schedule/lists')).toEqual([{ courseId: course.id }])
  const [first, second, third] = runs()
  const names = () => runs().map(({ groupNum }) => groupNum)
  await press('下移', rowOf(first!.groupNum))
  expect(names()).toEqual([second, first, third].map((run) => run!.groupNum))
  await press('上移', rowOf(second!.groupNum))
  expect(toasts().at(-1)).toBe('已经是第一个排期')

  const isOffered = (name: string) =>
    [...rowOf(name).querySelectorAll('button')].some(({ textContent, disabled }) => textContent === '爆满' && !disabled)
  expect(names().filter(isOffered)).toEqual([third!.groupNum])
  await press('爆满', rowOf(third!.groupNum))
  await pressInBox('确定')
  await press('下架', rowOf(third!.groupNum))
  await pressInBox('确定')
  expect(cellsOf(third!.groupNum)).toMatchObject({ 状态: '爆满', 上架状态: '已下架' })
  await press('上架', rowOf(third!.groupNum))
  await pressInBox('确定')
  expect(cellsOf(third!.groupNum)).toMatchObject({ 上架状态: '已上架' })
})

test('an edit keeps the whole record, and a new run begins with the course', async () => {
  const { course, runs, records, sent } = await openFor('店长训练营')
  const [run] = runs()
  const [label] = records.collection('dictEntries').where({ dictType: 'ABOUT_LABEL' })
  records.collection('courseSchedules').patch(run!.id, { sorvaneAboutLabelList: [{ labelId: label!.id }] })
  await press('编辑', rowOf(run!.groupNum))
  expect(dialog()!.textContent).not.toContain('上传邀请码')
  await press('确定')
  expect(sent('schedule/save')).toEqual([
    expect.objectContaining({
      id: run!.id,
      hotelName: run!.hotelName,
      applyEndTime: run!.applyEndTime,
      courseBargainingRules: { startTime: null, endTime: null },
      sorvaneAboutLabelList: [{ labelId: label!.id }],
    }),
  ])
  await press('编辑', rowOf(run!.groupNum))
  await type('上课结束时间', '2020-01-01 09:00:00', dialog())
  await press('确定')
  expect(toasts().at(-1)).toBe('上课结束时间不能早于开始时间')
  await type('上课结束时间', run!.classEndTime, dialog())
  await type('老客户价格', '', dialog())
  await press('确定')
  expect(runs()[0]!.lowerPrice).toBe('')

  await press('新增')
  expect(dialog()!.querySelectorAll('.el-checkbox.is-checked')).toHaveLength(0)
  expect(dialog()!.textContent).toContain(course.courseName)
  await press('确定')
  await expect
    .poll(formErrors)
    .toEqual([
      '请选择上课城市',
      '请填写成本价',
      '请填写预付金额',
      '请填写参团人数',
      '请填写开团条件',
      '请填写支付尾款类型',
      '请选择报名开始时间',
      '请选择报名结束时间',
      '请选择上课开始时间',
      '请选择上课结束时间',
    ])
  expect(toasts().at(-1)).toBe('请提交完整信息!')
  expect(sent('schedule/save')).toHaveLength(2)
})

test('a course by WeChat is entered with codes, which come as a file', async () => {
  const { runs, records } = await openFor('朋友圈获客七讲')
  const [run] = runs()
  const [known] = records.collection('inviteCodes').where({ batch_no: run!.batchNo })
  await press('编辑', rowOf(run!.groupNum))
  expect(dialog()!.textContent).toContain(known!.code)
  await chooseFiles('上传邀请码', new File(['邀请码'], 'codes.txt'))
  expect(toasts().at(-1)).toBe('只能上传csv文件')
  await chooseFiles('上传邀请码', new File(['名称,邀请码\n'], 'codes.csv'))
  expect(toasts().at(-1)).toContain('没有内容')
  await chooseFiles('上传邀请码', new File(['名称,邀请码\n新年班,A1\n新年班,\n新年班,A2'], 'codes.csv'))
  expect(document.querySelector('.el-message-box')!.textContent).toContain('第3行：缺少邀请码')
  await pressInBox('确定')
  await press('确定')
  const { batchNo } = runs()[0]!
  expect(records.collection('inviteCodes').where({ batch_no: batchNo })).toMatchObject([{ code: 'A1' }, { code: 'A2' }])
})

test('what a run costs is one price when two people change it', async () => {
  const { runs, records, sent } = await openFor('店长训练营')
  const [run] = runs()
  await press('编辑', rowOf(run!.groupNum))
  await type('付尾款类型', '300', dialog())
  records.collection('courseSchedules').patch(run!.id, { applyMoney: 800 })
  await press('确定')
  expect(document.querySelector('.el-message-box')!.textContent).toContain('同事也修改了价格')
  await pressInBox('保留同事的')
  expect(sent('schedule/save')).toEqual([expect.objectContaining({ applyMoney: 800, tailType: run!.tailType })])
})
