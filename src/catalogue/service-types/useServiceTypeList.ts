import { reactive, ref } from 'vue'
import { signedInUser } from '@/common/session'
import { runAction, useFormDialog, useList } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import {
  deleteServiceType,
  loadBusinessTypes,
  loadServiceTypes,
  saveServiceType,
  shareServiceTypes,
  type ServiceTypeForm,
  type ServiceTypeItem,
} from './serviceTypes.api'

const blank = (): ServiceTypeForm => ({
  serviceId: '',
  serviceName: '',
  serviceType: '',
  serviceCode: '',
  womanNamed: '',
  manNamed: '',
  isShowMarryDate: '',
  isShowExpectedDay: '',
  isShowAddChild: '',
  isShowSecondMan: '',
  isShowServiceInfo: '',
  storeId: '',
})

export function useServiceTypeList() {
  const list = useList(loadServiceTypes)
  const businessTypes = useList(loadBusinessTypes)

  const dialog = useFormDialog<ServiceTypeForm, ServiceTypeItem>({
    blank,
    together: { serviceType: ['serviceCode', 'serviceName', 'womanNamed', 'manNamed'] },
    rules: {
      serviceName: required('服务类型名称不能为空'),
      serviceType: required('请选择一个业务类型'),
      womanNamed: required('女方名称不能为空'),
      manNamed: required('男方名称不能为空'),
    },
    async save(form) {
      const result = await saveServiceType({ ...form, storeId: signedInUser().storeId })
      return result.ok ? { ...result, msg: form.serviceId ? '编辑成功' : '添加成功' } : result
    },
    idOf: ({ serviceId }) => serviceId,
    list,
  })

  /** A business kind brings its code and proposes names; what orders ask for stays as it was set. */
  function chooseBusinessType(code: number) {
    const chosen = businessTypes.rows.find(({ serviceType }) => serviceType === code)
    Object.assign(dialog.form, { serviceName: '', womanNamed: '', manNamed: '' }, chosen)
    dialog.control?.clearValidate()
  }

  const remove = ({ serviceId }: ServiceTypeItem) =>
    runAction({
      ask: '确定删除该服务类型嘛?',
      send: () => deleteServiceType(serviceId),
      okText: '删除成功',
      after: list.reload,
    })

  const ticked = ref<ServiceTypeItem[]>([])
  const sharing = reactive({ isCover: 0 as 0 | 1, status: 0 as 0 | 1 })
  function share(types: ServiceTypeItem[], storeIds: number[]) {
    const { storeId, storeName } = signedInUser()
    const serviceTypeIds = types.map(({ serviceId }) => serviceId)
    return shareServiceTypes({
      ...sharing,
      storeIds,
      serviceTypeIds,
      originStoreId: storeId,
      originStoreName: storeName,
    })
  }

  return {
    list,
    businessTypes,
    dialog,
    chooseBusinessType,
    remove,
    ticked,
    sharing,
    share,
  }
}
