import { computed } from 'vue'
import { storeDepartments, type PickedPerson } from '@/common/staff'
import { sendChange, takeInChanges, useFormDialog, useOptions, type List } from '@/core/blocks'
import { copyOf } from '@/core/helpers/copyOf'
import { required } from '@/core/helpers/texts'
import type { CallResult } from '@/core/request'
import { signedInUser } from '@/core/session'
import { executeWays, rewardTypes, saveReward, type Reward, type RewardForm } from './rewards.api'

function blankReward(): RewardForm {
  const { storeId, clerkId, clerkName } = signedInUser()
  return {
    relatedEmployeeId: '',
    relatedEmployeeEchoData: [],
    relatedEmployeeName: '',
    deptId: '',
    type: 1,
    reason: '',
    amount: '',
    executeWay: 1,
    executeTime: '',
    executeUserId: clerkId,
    executeUserEchoData: [storeId, clerkId],
    executeUserName: clerkName,
    costBelong: '',
    remark: '',
    imgUrlList: [],
  }
}

const pairIn = (json: string) => JSON.parse(json || '[]') as RewardForm['executeUserEchoData']
function formOf(row: Reward): RewardForm {
  const known = Object.keys(blankReward()).map((field) => [field, row[field as keyof Reward] ?? ''])
  return {
    ...(copyOf(Object.fromEntries(known)) as RewardForm),
    relatedEmployeeEchoData: pairIn(row.relatedEmployeeEchoData),
    executeUserEchoData: pairIn(row.executeUserEchoData),
    imgUrlList: [...(row.imgUrlList ?? [])],
  }
}

const labels = {
  relatedEmployeeId: '',
  relatedEmployeeName: '奖罚员工',
  type: '奖罚类型',
  reason: '奖罚原因',
  amount: '奖罚金额',
  executeWay: '执行方式',
  executeTime: '执行日期',
  executeUserId: '',
  executeUserName: '执行人',
  costBelong: '费用归属',
  remark: '备注',
  imgUrlList: '照片',
}
const texts = {
  type: rewardTypes.text,
  executeWay: executeWays.text,
  reason: () => undefined,
  costBelong: () => undefined,
}

/** Adds and changes records; `list` shows them. */
export function useRewardDialog(list: List<Reward>) {
  async function read(row: Reward): Promise<CallResult<RewardForm>> {
    await list.refresh()
    if (list.failed) return { ok: false, why: 'declined', msg: '' }
    const now = list.rows.find(({ id }) => id === row.id) ?? row // on another page by now
    return { ok: true, data: formOf(now), msg: '' }
  }

  async function change(form: RewardForm, row: Reward): Promise<CallResult<unknown>> {
    const taken = await takeInChanges({ was: formOf(row), mine: copyOf(form), read: () => read(row), labels, texts })
    return taken ? sendChange(saveReward(taken.mine, row.id)) : { ok: false, why: 'declined', msg: '' }
  }

  const dialog = useFormDialog<RewardForm, Reward>({
    blank: blankReward,
    fromRow: formOf,
    rules: {
      relatedEmployeeName: required('请选择奖罚员工', 'change'),
      type: required('请选择奖罚类型', 'change'),
      reason: required('请选择奖罚原因', 'change'),
      costBelong: required('请选择费用归属', 'change'),
      amount: required('请输入奖罚金额'),
      executeWay: required('请选择执行方式', 'change'),
      executeTime: required('请选择执行日期', 'change'),
      executeUserName: required('请选择执行人', 'change'),
    },
    save: (form, row) => (row ? change(form, row) : saveReward(form)),
    list,
  })

  const departments = useOptions(storeDepartments, undefined)
  /** Whoever was searched for comes without a department. */
  const departmentOf = ({ clerkId, departmentId }: PickedPerson) =>
    departmentId ?? departments.items.find(({ subList }) => subList.some(({ id }) => id === clerkId))?.id ?? ''

  /** The one person whom these fields name. */
  const person = (role: 'relatedEmployee' | 'executeUser') =>
    computed({
      get: (): PickedPerson[] => {
        const { [`${role}Id` as const]: clerkId, [`${role}Name` as const]: name } = dialog.form
        return clerkId ? [{ clerkId, name }] : []
      },
      set: ([chosen]) =>
        Object.assign(dialog.form, {
          [`${role}Id`]: chosen?.clerkId ?? '',
          [`${role}Name`]: chosen?.name ?? '',
          [`${role}EchoData`]: chosen ? [chosen.storeId, chosen.clerkId] : [],
          ...(role === 'relatedEmployee' && { deptId: chosen ? departmentOf(chosen) : '' }),
        }),
    })

  return { dialog, employee: person('relatedEmployee'), executor: person('executeUser') }
}
