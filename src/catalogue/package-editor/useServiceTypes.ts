import { computed, reactive, type Ref } from 'vue'
import { useList } from '@/core/blocks'
import type { PackageForm } from '../package'
import { businessKinds, loadServiceTypes } from '../service-types/serviceTypes.api'

const enabled = 1

/** The store's service types, and which of them a package may be for: services are sold without one. */
export function useServiceTypes(form: Ref<PackageForm>) {
  const list = useList(loadServiceTypes)

  const options = computed(() => {
    const offered = list.rows
      .filter(({ status, serviceType }) => status === enabled && !businessKinds.is(serviceType, 'services'))
      .map(({ serviceId, serviceName }) => ({ value: serviceId, label: serviceName }))
    const earlier = form.value.seryServiceTypes // those that the package had before they were disabled
      .filter(({ serviceTypeId }) => !offered.some(({ value }) => value === serviceTypeId))
      .map(({ serviceTypeId, serviceTypeName }) => ({ value: serviceTypeId, label: serviceTypeName }))
    return [...offered, ...earlier]
  })
  return reactive({ list, options })
}
