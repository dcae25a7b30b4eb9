import { useContent } from '@/common/content'
import { oneHome } from '@/common/regions'
import { useAnswer, usePagedList } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import {
  blankGroup,
  blankQuery,
  deleteGroup,
  loadGroups,
  loadStoresOf,
  saveGroup,
  type GroupForm,
  type StoreGroup,
} from './groups.api'

const formOf = (group: StoreGroup): GroupForm => ({
  ...blankGroup(),
  ...group,
  groupName: group.name,
  groupUserName: group.storeChargePerson,
  provincesValue: [group.province, group.city, group.country].filter(Boolean),
  storeAddress: group.address,
})

const home = oneHome()
const lossWith = async ({ id, name }: StoreGroup) =>
  mapData(await loadStoresOf(id), (stores) => (stores?.length ? `“${name}”还有 ${stores.length} 家门店。` : undefined))

export function useGroupAccounts() {
  const list = usePagedList({ load: loadGroups, defaults: blankQuery })

  const addStore = useAnswer(() => import('./NewStoreDialog.vue'))
  const relateStores = useAnswer(() => import('./RelateDialog.vue'))
  const showStores = useAnswer(() => import('./GroupStoresDialog.vue'))

  const groups = useContent<StoreGroup, GroupForm>({
    what: '集团账号',
    titles: { add: '添加集团版账号', edit: '编辑集团版账号' },
    list,
    form: {
      blank: blankGroup,
      fromRow: formOf,
      labels: { ...home.labels, account: '集团账号' },
      texts: { ...home.texts, account: ({ accountName }: GroupForm) => accountName },
      together: { ...home.together, account: ['accountName', 'accountPassword'] },
      rules: {
        groupName: required('集团名称不能为空'),
        groupUserName: required('负责人名称不能为空'),
        accountName: required('集团账号不能为空'),
      },
      save: saveGroup,
    },
    page: 'groupAccounts',
    actions: [
      {
        text: '门店关联',
        deniedBy: 'groupAccounts_save',
        run: async (group) => {
          await relateStores({ group })
          await list.reload()
        },
      },
      {
        text: '门店新增',
        deniedBy: 'groupAccounts_save',
        run: async (group) => (await addStore({ group })) && list.reload(),
      },
      { text: '门店查看', run: (group) => showStores({ group }) },
    ],
    remove: {
      ask: '确定删除该集团账号嘛?',
      loss: lossWith,
      send: deleteGroup,
      okText: true,
    },
  })

  return { list, groups }
}
