import { staffAtWork } from '../../common/organisation/presence'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, flagOf, pageOf } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { askedLearners, learnersNamed } from '../learners'
import { isChangeableBy, ownStoreId } from '../sides'
import { isOffered } from './offered'

/** Banks that some people practise with, in the app. */
export interface Exercise {
  id: number
  storeId: number
  exerciseName: string
  bankIds: number[]
  userIds: number[]
  status: number
  createTime: string
}

/** How much somebody has practised. */
export interface ExerciseAnswers {
  id: number
  exerciseId: number
  userId: number
  yzNum: number
  zqNum: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    exercises: Exercise
    exerciseAnswers: ExerciseAnswers
  }
}

const page = '/exerciseManage'
const gone = refuse('该练习不存在或已删除')

function changeable(call: Call, id: unknown) {
  const exercise = call.collection('exercises').find(id)
  return exercise && isChangeableBy(call, exercise) ? exercise : undefined
}

const banksOf = ({ collection }: Studio, { bankIds }: Readonly<Exercise>) =>
  bankIds.flatMap((bankId) => {
    const bank = collection('questionBanks').find(bankId)
    const questionNum = collection('questions').where({ bankId }).length
    return bank ? { bankId, bankName: bank.bankName, questionNum, createTime: bank.createTime } : []
  })
const numOf = (studio: Studio, exercise: Readonly<Exercise>) =>
  banksOf(studio, exercise).reduce((sum, { questionNum }) => sum + questionNum, 0)

type Sent = { exerciseName?: string; exerciseBankList?: { bankId: number }[]; exerciseUserList?: { userId: number }[] }
function readExercise(call: Call, existing?: Readonly<Exercise>) {
  const { exerciseName = '', exerciseBankList = [], exerciseUserList = [] } = call.body as Sent
  const bankIds = exerciseBankList.map(({ bankId }) => Number(bankId))
  const userIds = exerciseUserList.map(({ userId }) => userId)
  const form = {
    exerciseName,
    bankIds: bankIds.filter((id) => existing?.bankIds.includes(id) || isOffered(call, id)),
    userIds: askedLearners(call, userIds, existing?.userIds),
  }
  return form.exerciseName && form.bankIds.length && form.userIds.length ? form : undefined
}
const incomplete = refuse('请填写完整的练习')

export const exerciseEndpoints = [
  route('post', 'university/exercise/list', page, (call) => {
    const exercises = call
      .collection('exercises')
      .all()
      .filter((exercise) => isChangeableBy(call, exercise))
      .toReversed()
    const rows = filterRows(exercises, call.body, { exerciseName: true }).map((exercise) => ({
      id: exercise.id,
      exerciseName: exercise.exerciseName,
      num: numOf(call, exercise),
      createTime: exercise.createTime,
      status: exercise.status,
    }))
    return ok(pageOf(rows, call.body, 'list'))
  }),
  route('get', 'university/exercise/detail/:id', page, (call) => {
    const exercise = changeable(call, call.params.id)
    if (!exercise) return gone
    const { id, exerciseName } = exercise
    return ok({
      id,
      exerciseName,
      num: numOf(call, exercise),
      exerciseBankDetailList: banksOf(call, exercise),
      exerciseUserDetailList: learnersNamed(call, exercise.userIds),
    })
  }),
  route('post', 'university/exercise/save', page, (call) => {
    const form = readExercise(call)
    if (!form) return incomplete
    call.collection('exercises').insert({ ...form, storeId: ownStoreId(call), status: 1, createTime: momentText() })
    return ok(null, '添加成功')
  }),
  route('post', 'university/exercise/update', page, (call) => {
    const exercise = changeable(call, call.body.id)
    if (!exercise) return gone
    const form = readExercise(call, exercise)
    if (!form) return incomplete
    call.collection('exercises').patch(exercise.id, form)
    return ok(null, '修改成功')
  }),
  route('post', 'university/exercise/updateStatus', page, (call) => {
    const exercise = changeable(call, call.body.id)
    if (!exercise) return gone
    call.collection('exercises').patch(exercise.id, { status: flagOf(call.body.status) })
    return ok()
  }),
  route('get', 'university/exercise/delete/:id', page, (call) => {
    const exercise = changeable(call, call.params.id)
    if (!exercise) return gone
    call.collection('exerciseAnswers').removeWhere({ exerciseId: exercise.id })
    call.collection('exercises').remove(exercise.id)
    return ok(null, '删除成功')
  }),
  route('post', 'university/exercise/userList', page, (call) => {
    const exercise = changeable(call, call.body.exerciseId)
    if (!exercise) return gone
    const all = learnersNamed(call, exercise.userIds)
    const people = filterRows(all, call.body, { userName: true, account: true, storeId: true })
    return ok(
      people.map((person) => {
        const key = { exerciseId: exercise.id, userId: person.userId }
        const { yzNum = 0, zqNum = 0 } = call.collection('exerciseAnswers').where(key)[0] ?? {}
        return { ...person, yzNum, zqNum }
      }),
    )
  }),
]

export function seedExercises(studio: Studio) {
  const { collection } = studio
  const bankIds = collection('questionBanks')
    .all()
    .map(({ id }) => id)
  const people = staffAtWork({ collection }, { storeId: 1 }).slice(0, 5)
  const exercise = collection('exercises').insert({
    storeId: 1,
    exerciseName: '新人一周练习',
    bankIds,
    userIds: people.map(({ id }) => id),
    status: 1,
    createTime: minutesAgo(12 * 1440),
  })
  const all = numOf(studio, exercise)
  people.forEach(({ id: userId }, index) => {
    const yzNum = Math.round((all * index) / people.length)
    collection('exerciseAnswers').insert({ exerciseId: exercise.id, userId, yzNum, zqNum: Math.floor(yzNum * 0.8) })
  })
}
