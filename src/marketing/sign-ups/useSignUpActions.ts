import type { CascaderOption } from 'element-plus'
import { activityKinds } from '@/common/activities'
import { onlyOnce, useAnswer, type PagedList } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import AuditDialog from './AuditDialog.vue'
import BlockDialog from './BlockDialog.vue'
import CorrectionDialog from './CorrectionDialog.vue'
import FollowUpDialog from './FollowUpDialog.vue'
import RedeemDialog from './RedeemDialog.vue'
import { auditStates, redeemed, salesStates, type SignUp } from './signUp'
import type { SignUpRules } from './signUpRules'
import { auditSignUp, redeemSignUp, type SignUpPage } from './signUps.api'

type SignUpList = Pick<
  PagedList<SignUp, object, object, SignUpPage>,
  'rows' | 'failed' | 'reply' | 'reload' | 'refresh'
>

const about = ({ salesStatus, name, phone, money }: SignUp) => [salesStatus, name, phone, money]
const audited = ({ auditStatus }: SignUp) =>
  auditStates.is(auditStatus, 'waiting') ? undefined : `该报名已审核为${auditStates.text(auditStatus)}`

/** What is done with single sign-ups. `activities` are those to which they can be moved. */
export function useSignUpActions(
  list: SignUpList,
  rules: SignUpRules,
  activities?: () => CascaderOption[],
): RowAction<SignUp>[] {
  const rights = () => list.reply?.rights ?? {}
  const audit = useAnswer(AuditDialog)
  const redeem = useAnswer(RedeemDialog)
  const correct = useAnswer(CorrectionDialog)
  const followUp = useAnswer(FollowUpDialog)
  const block = useAnswer(BlockDialog)
  /** Also when nothing was saved: a colleague may have been quicker. */
  const refreshAfter = (answer: Promise<unknown>) => answer.then(list.refresh)

  return [
    {
      text: '审核',
      id: 'applyList_check',
      shown: ({ auditStatus }) => auditStates.is(auditStatus, 'waiting') && rules.mayAudit(rights()),
      run(signUp) {
        const send = (status: number) => auditSignUp(signUp.id, status)
        const save = onlyOnce(list, signUp, audited, send, { about })
        return refreshAfter(audit({ signUp, save }))
      },
    },
    {
      text: '核销',
      shown: ({ auditStatus, salesStatus }) =>
        auditStates.is(auditStatus, 'valid') && !salesStates.is(salesStatus, 'redeemed'),
      run(signUp) {
        const save = onlyOnce(list, signUp, redeemed, (note: string) => redeemSignUp(signUp.id, note))
        return refreshAfter(redeem({ signUp, save }))
      },
    },
    {
      text: '修改',
      shown: () => rules.mayCorrect(rights()),
      run: (signUp) =>
        correct({
          signUp,
          rules,
          mayAudit: rules.canAuditAgain(signUp, rights()),
          activities: activities?.(),
          list,
        }),
    },
    { text: '跟进', run: (signUp) => refreshAfter(followUp({ signUp })) },
    {
      text: '加入黑名单',
      isSeldom: true,
      isDanger: true,
      shown: ({ activityType }) => rights().blacklistAdd && !activityKinds.is(activityType, 'paidInvitation'),
      run: (signUp) => refreshAfter(block({ signUp })),
    },
  ]
}
