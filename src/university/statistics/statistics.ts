import { codeTable } from '@/core/blocks'
import { codeColumn, countColumn, seqColumn, tagColumn, type GridColumn } from '@/core/grid'
import { awardKinds } from '@facts/university'
import { examStates, planStates } from '../codes'
import type { Counted, Detail } from './statistics.api'

export interface Statistics {
  /** Of its own screen and of its tab in the staff's statement. */
  tab?: string
  list: string
  name: { field: 'userName' | 'storeName' | 'courseName'; label: string }
  columns: GridColumn<Counted, 'perHead'>[]
  detail?: {
    path: string
    /** What the details are asked for by. */
    id: 'userId' | 'storeId' | 'courseId'
    title: string
    columns: GridColumn<Detail>[]
  }
}

const rank = { ...seqColumn, title: '排名', width: 70 } as const
const count = { ...countColumn, width: 150 } as const
const person = { field: 'userName', label: '员工姓名' } as const
const store = { field: 'storeName', label: '门店名称' } as const
const userId = { field: 'userId', title: 'ID', width: 90 } as const
const userName = { field: 'userName', title: '员工姓名', minWidth: 160 } as const
const storeName = { field: 'storeName', title: '门店名称', minWidth: 200 } as const
const cover = { field: 'picUrl', title: '封面图', width: 160 } as const

/** The manager's words for what credits are given for. */
const awards = codeTable(awardKinds, {
  visit: '【每日首次登录】',
  lesson: '【观看课程】',
  plan: '【完成学习计划】',
  exam: '【考试成功】',
})
const awardText = ({ type, content }: Detail) => awards.text(type) + (awards.is(type, 'lesson') ? (content ?? '') : '')

const watched: GridColumn<Detail>[] = [
  { field: 'courseName', title: '课程名称', minWidth: 200 },
  cover,
  { field: 'lastTime', title: '最后一次观看时间', width: 180 },
]

/** Exactly half a tenth goes up, and less than half doesn't, however the amount is written. */
export const perHead = ({ totalCredit = 0, totalNum = 0 }: Counted) =>
  totalNum ? (totalCredit / totalNum).toFixed(1) : '--'

export const statistics = {
  exams: {
    tab: '考试统计',
    list: 'userExamList',
    name: person,
    columns: [
      userId,
      userName,
      { field: 'totalNum', title: '应考考试', ...count },
      { field: 'haveNum', title: '已参加考试', ...count },
      { field: 'passNum', title: '通过考试', ...count },
    ],
    detail: {
      path: 'userExamDetail',
      id: 'userId',
      title: '考试列表',
      columns: [
        { field: 'examName', title: '考试名称', minWidth: 180 },
        {
          field: 'examStartTime',
          title: '起止时间',
          width: 290,
          formatter: ({ row }) => `${row.examStartTime ?? ''}~${row.examEndTime ?? ''}`,
        },
        { field: 'status', title: '考试状态', width: 100, ...tagColumn(examStates) },
        { field: 'score', title: '考试得分', ...countColumn },
      ],
    },
  },
  credits: {
    tab: '学分统计',
    list: 'userCreditList',
    name: person,
    columns: [rank, userName, { field: 'userCredit', title: '学分', ...count }],
    detail: {
      path: 'userCreditDetail',
      id: 'userId',
      title: '学分记录',
      columns: [
        { field: 'createTime', title: '获得时间', width: 180 },
        { field: 'type', title: '行为', minWidth: 240, formatter: ({ row }) => awardText(row) },
        { field: 'credit', title: '分值', ...countColumn },
      ],
    },
  },
  plans: {
    tab: '学习计划统计',
    list: 'userPlanList',
    name: person,
    columns: [
      userId,
      userName,
      { field: 'totalNum', title: '应参加学习计划', ...count },
      { field: 'finishNum', title: '已完成学习计划', ...count },
    ],
    detail: {
      path: 'userPlanDetail',
      id: 'userId',
      title: '计划列表',
      columns: [
        { field: 'title', title: '计划名称', minWidth: 200 },
        { field: 'endTime', title: '截止时间', width: 120 },
        { field: 'totalDays', title: '总天数', ...countColumn },
        { field: 'progress', title: '学习进度', ...countColumn },
        { field: 'status', title: '状态', width: 120, ...codeColumn(planStates) },
      ],
    },
  },
  studies: {
    tab: '学习统计',
    list: 'userStudyList',
    name: person,
    columns: [
      rank,
      userName,
      { field: 'totalPeriod', title: '总学时(分钟)', ...count },
      { field: 'courseNum', title: '学习课程数量', ...count },
    ],
    detail: { path: 'userStudyDetail', id: 'userId', title: '课程记录', columns: watched },
  },
  storeStudies: {
    list: 'storeStudyList',
    name: store,
    columns: [
      rank,
      storeName,
      { field: 'totalPeriod', title: '总学时(分钟)', ...count },
      { field: 'courseNum', title: '学习课程数量', ...count },
    ],
    detail: { path: 'storeStudyDetail', id: 'storeId', title: '课程记录', columns: watched },
  },
  storeCredits: {
    list: 'storeCreditList',
    name: store,
    columns: [
      rank,
      storeName,
      { field: 'totalNum', title: '总人数', ...count },
      { field: 'totalCredit', title: '学分总数', ...count },
      { field: 'perHead', title: '人均学分', ...count, formatter: ({ row }) => perHead(row) },
    ],
  },
  courses: {
    list: 'courseList',
    name: { field: 'courseName', label: '课程名称' },
    columns: [
      { field: 'courseName', title: '课程名称', minWidth: 200 },
      cover,
      { field: 'totalPeriod', title: '总时长(分钟)', ...countColumn, width: 120 },
      { field: 'studyNum', title: '学习人数', ...countColumn },
      { field: 'createUser', title: '创建人', width: 110 },
      { field: 'createTime', title: '创建时间', width: 170 },
    ],
    detail: {
      path: 'courseDetail',
      id: 'courseId',
      title: '课程学习明细',
      columns: [
        { field: 'userName', title: '员工姓名', width: 120 },
        { field: 'storeName', title: '门店名称', minWidth: 180 },
        { field: 'watchTime', title: '观看时长(分钟)', ...countColumn, width: 130 },
        { field: 'lastTime', title: '最近一次观看时间', width: 180 },
      ],
    },
  },
} satisfies Record<string, Statistics>
export type StatisticsName = keyof typeof statistics
