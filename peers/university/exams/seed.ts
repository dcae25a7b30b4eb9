import { judgements } from '../../../facts/codes'
import { questionTypes } from '../../../facts/university'
import { staffAtWork } from '../../common/organisation/presence'
import { demoAccounts, operatorStoreId } from '../../common/organisation/records'
import { dayAfter } from '../../kernel/days'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { beginAttempt } from './attempts'
import { exposureQuestions } from './exposure'
import { blankExam, type ExamQuestion } from './records'

const day = 1440
/** The moment so many days from now. */
const inDays = (days: number) => minutesAgo(-days * day)

/** How someone did: how many days ago they began, which part of the answers is right, whether they handed it in. */
interface Attempt {
  began: number
  right: number
  answered?: number
  isHandedIn?: boolean
  /** Essays have their points. */
  isMarked?: boolean
}
const untouched = undefined
const passed: Attempt = { began: 9, right: 1, isHandedIn: true, isMarked: true }
const failed: Attempt = { began: 8, right: 0.3, isHandedIn: true, isMarked: true }
const waiting: Attempt = { began: 1, right: 0.8, isHandedIn: true }
const begun: Attempt = { began: 2, right: 1, answered: 0.4 }

interface DemoExam {
  examName: string
  storeId: number
  course: string
  /** In days from now. */
  window: [from: number, until: number]
  duration: number
  passScore: number
  passCredit: number
  /** The three demo accounts, then colleagues of the first store. */
  attempts: (Attempt | undefined)[]
}

const demoExams: DemoExam[] = [
  {
    examName: '上月外拍安全测验',
    storeId: 1,
    course: '新人上岗考核',
    window: [-40, -12],
    duration: 60,
    passScore: 60,
    passCredit: 3,
    attempts: [{ ...begun, began: 13 }, { ...failed, began: 14 }, untouched, { ...passed, began: 15 }, untouched],
  },
  {
    examName: '一灯布光小测',
    storeId: 1,
    course: '一盏灯拍全家福',
    window: [-15, 20],
    duration: 30,
    passScore: 60,
    passCredit: 5,
    attempts: [passed, waiting, failed, waiting, failed, passed, untouched],
  },
  {
    examName: '新人上岗考核',
    storeId: 1,
    course: '新人上岗考核',
    window: [-3, 30],
    duration: 21 * day,
    passScore: 60,
    passCredit: 8,
    attempts: [begun, begun, begun, passed, { ...waiting, right: 0.6 }, untouched, untouched],
  },
  {
    examName: '曝光一百二十问',
    storeId: operatorStoreId,
    course: '曝光一百二十问',
    window: [-5, 60],
    duration: 120,
    passScore: 72,
    passCredit: 10,
    attempts: [untouched, untouched, untouched, { ...passed, began: 4 }, untouched],
  },
  {
    examName: '两分钟快问快答',
    storeId: operatorStoreId,
    course: '一盏灯拍全家福',
    window: [-1, 90],
    duration: 2,
    passScore: 40,
    passCredit: 1,
    attempts: [untouched, untouched, untouched],
  },
  {
    examName: '春季外景准备考试',
    storeId: 1,
    course: '新人上岗考核',
    window: [5, 25],
    duration: 45,
    passScore: 70,
    passCredit: 4,
    attempts: [untouched, untouched, untouched, untouched],
  },
]

/** The answers that a course's questions have in common with the banks. */
function seedPapers({ collection }: Studio) {
  const questions = collection('questions')
  const courseOf = (name: string) =>
    collection('courses')
      .all()
      .find(({ courseName }) => courseName === name)!
  const exposure = courseOf('曝光一百二十问')
  for (const line of exposureQuestions)
    questions.insert({
      ...line,
      analysis: '',
      bankId: 0,
      courseId: exposure.id,
      score: 1,
      createTime: exposure.createTime,
    })
  const entry = courseOf('新人上岗考核')
  const banks = collection('questionBanks').where({ storeId: operatorStoreId })
  for (const { id: _id, ...question } of banks.flatMap(({ id: bankId }) => questions.where({ bankId })))
    questions.insert({ ...question, bankId: 0, courseId: entry.id, score: 10, createTime: entry.createTime })
}

function answerOf({ type, answer }: Readonly<ExamQuestion>, isRight: boolean) {
  if (type === questionTypes.essay) return isRight ? answer : '先沟通，再按现场的情况调整。'
  const right = type === questionTypes.multiple ? answer.split('').join(',') : answer
  if (isRight) return right
  const answers = type === questionTypes.judgement ? judgements : ['A', 'B']
  return answers.find((one) => one !== right)!
}

export function seedExams(studio: Studio) {
  seedPapers(studio)
  const { collection } = studio
  const accounts = demoAccounts.map(({ account }) => collection('clerks').where({ account })[0]!)
  const colleagues = staffAtWork({ collection }, { storeId: 1 }).filter((one) => !accounts.includes(one))
  const people = [...accounts, ...colleagues]

  for (const { course, window, attempts, storeId, ...fields } of demoExams) {
    const exam = collection('exams').insert({
      ...blankExam,
      ...fields,
      storeId,
      courseId: collection('courses')
        .all()
        .find(({ courseName }) => courseName === course)!.id,
      validStartTime: `${dayAfter(window[0])} 09:00:00`,
      validEndTime: `${dayAfter(window[1])} 21:00:00`,
      planId: 0,
      clerkId: storeId === 1 ? accounts[0]!.id : accounts[2]!.id,
      createTime: inDays(Math.min(window[0], 0) - 1),
    })
    attempts.forEach((attempt, place) => {
      const key = { examId: exam.id, userId: people[place]!.id }
      const examUser = collection('examUsers').insert({ ...key, userStartTime: '', submitTime: '' })
      if (!attempt) return
      const { began, right, answered = 1, isHandedIn, isMarked } = attempt
      beginAttempt(studio, examUser, inDays(-began))
      const questions = collection('examQuestions').where({ examUserId: examUser.id })
      questions.slice(0, Math.round(questions.length * answered)).forEach((question, at) => {
        const isRight = at < questions.length * right
        const points = isRight ? question.questionScore : 2
        const userScore = isMarked && question.type === questionTypes.essay ? points : null
        collection('examQuestions').patch(question.id, { userAnswer: answerOf(question, isRight), userScore })
      })
      if (isHandedIn) collection('examUsers').patch(examUser.id, { submitTime: minutesAgo(began * day - 21) })
    })
  }
}
