import { computed, ref } from 'vue'
import { useSheetImport } from '@/common/sheet-import'
import { exportList, fetchFile, useAnswer, useList, usePagedList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { settings } from '@/core/settings'
import LeadDialog from './LeadDialog.vue'
import {
  exportLeads,
  importLeads,
  loadActivities,
  loadLeads,
  loadStaffTree,
  loadSummary,
  singleActivities,
  type LeadImport,
  type LeadQuery,
} from './leads.api'
import type { SignUp } from './signUp'
import { inAllActivities } from './signUpRules'
import { useSignUpActions } from './useSignUpActions'

const firstSize = 10

/** Everybody whom the activities with invitations have brought. */
export function useLeadList() {
  const list = usePagedList({
    load: loadLeads,
    defaults: (): LeadQuery => ({
      searchParams: '',
      activity: [],
      startTime: '',
      endTime: '',
      isInviter: '',
      salesStatus: '',
      auditStatus: '',
      clerks: [],
      customerStyle: '',
    }),
    figures: { summary: loadSummary },
  })
  const activities = useList(loadActivities)
  const single = computed(() => singleActivities(activities.rows))
  const staff = useList(loadStaffTree)
  const ticked = ref<SignUp[]>([])
  const actions = useSignUpActions(list, inAllActivities, () => single.value)

  /** 查询 begins with the first ten. */
  const search = () => list.changeSize(firstSize)

  const enter = useAnswer(LeadDialog)
  const importSheet = useSheetImport()

  function report({ url, successNum, failNum }: LeadImport) {
    if (!url) return toast.success('导入成功')
    fetchFile(url)
    toast.error(`用户信息导入成功${successNum ?? 0}条,导入失败${failNum}条`, { showClose: true })
  }

  return {
    list,
    activities,
    staff,
    ticked,
    actions,
    search,
    enter: () => enter({ list, activities: single.value }),
    importFile: () =>
      importSheet({
        title: '批量导入',
        hint: '请按模板填写，每行一位客户，姓名和手机号必填。',
        template: settings.leadTemplate,
        importFile: importLeads,
        report,
        onImported: search,
      }),
    exportFile() {
      const ids = ticked.value.map(({ id }) => id)
      if (ids.length) return exportList({ kind: 'address', send: () => exportLeads(list.searched!, ids) })
      const ignored = { customerStyle: '客户类型' }
      return exportList({ kind: 'address', list, send: (query) => exportLeads(query, []), ignored })
    },
  }
}
