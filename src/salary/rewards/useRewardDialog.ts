import { signedInUser } from '@/common/session'
import { storeDepartments, type PickedPerson } from '@/common/staff'
import { useFormDialog, useOptions, type List, type Page } from '@/core/blocks'
import { copyOf } from '@/core/helpers/copyOf'
import { required } from '@/core/helpers/texts'
import { mapData, type CallResult } from '@/core/request'
import { executeWays, rewardTypes, saveReward, type Reward, type RewardForm } from './rewards.api'

function blankReward(): RewardForm {
  const { storeId, clerkId, clerkName: name, departmentId } = signedInUser()
  return {
    employee: [],
    executor: [{ clerkId, name, storeId, departmentId }],
    type: rewardTypes.codes.reward,
    reason: '',
    amount: '',
    executeWay: executeWays.codes.withSalary,
    executeTime: '',
    costBelong: '',
    remark: '',
    imgUrlList: [],
  }
}

const formOf = (row: Reward) =>
  copyOf(
    Object.fromEntries(Object.keys(blankReward()).map((field) => [field, row[field as keyof RewardForm] ?? ''])),
  ) as unknown as RewardForm

const labels = {
  employee: '奖罚员工',
  executor: '执行人',
  type: '奖罚类型',
  reason: '奖罚原因',
  amount: '奖罚金额',
  executeWay: '执行方式',
  executeTime: '执行日期',
  costBelong: '费用归属',
  remark: '备注',
  imgUrlList: '照片',
}
const nameOf = ([person]: PickedPerson[]) => person?.name
const unnamed = () => undefined
const texts = {
  employee: nameOf,
  executor: nameOf,
  type: rewardTypes.text,
  executeWay: executeWays.text,
  reason: unnamed,
  costBelong: unnamed,
}

/** Adds and changes records; `list` shows those that were searched for, `loadAll` knows all. */
export function useRewardDialog(
  list: List<Reward>,
  loadAll: () => Promise<CallResult<Page<Reward>>>,
  faultOf: (employee: PickedPerson[]) => string | undefined,
) {
  const departments = useOptions(storeDepartments)
  /** Whoever was found by name comes without a department. */
  const withDepartment = ({ clerkId, ...person }: PickedPerson): PickedPerson => ({
    clerkId,
    ...person,
    departmentId:
      person.departmentId ?? departments.items.find(({ subList }) => subList.some(({ id }) => id === clerkId))?.id,
  })
  const send = (form: RewardForm, row?: Reward) =>
    saveReward({ ...form, employee: form.employee.map(withDepartment) }, row?.id)

  /** A colleague's change may have taken it out of the list. */
  const read = async (row: Reward) =>
    mapData(await loadAll(), ({ content }) => content.filter(({ id }) => id === row.id).map(formOf)[0])

  return useFormDialog<RewardForm, Reward>({
    blank: blankReward,
    fromRow: formOf,
    read,
    labels,
    texts,
    together: { type: ['reason'] },
    rules: {
      employee: [
        required('请选择奖罚员工', 'change'),
        {
          validator: (_rule: unknown, employee: PickedPerson[], callback: (fault?: string) => void) =>
            callback(faultOf(employee.map(withDepartment))),
        },
      ],
      type: required('请选择奖罚类型', 'change'),
      reason: required('请选择奖罚原因', 'change'),
      costBelong: required('请选择费用归属', 'change'),
      amount: required('请输入奖罚金额'),
      executeWay: required('请选择执行方式', 'change'),
      executeTime: required('请选择执行日期', 'change'),
      executor: required('请选择执行人', 'change'),
    },
    save: send,
    list,
  })
}
export type RewardDialogState = ReturnType<typeof useRewardDialog>
