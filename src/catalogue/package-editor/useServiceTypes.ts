import { computed, reactive, type Ref } from 'vue'
import { useList } from '@/core/blocks'
import type { PackageForm } from '../package'
import { loadServiceTypes } from '../service-types/serviceTypes.api'

const enabled = 1
/** The business kind that packages don't serve. */
const services = 4

/** The store's service types, and which of them a package may be for. */
export function useServiceTypes(form: Ref<PackageForm>) {
  const list = useList(loadServiceTypes)

  const options = computed(() => {
    const offered = list.rows
      .filter(({ status, serviceType }) => status === enabled && serviceType !== services)
      .map(({ serviceId, serviceName }) => ({ value: serviceId, label: serviceName }))
    const earlier = form.value.seryServiceTypes // those that the package had before they were disabled
      .filter(({ serviceTypeId }) => !offered.some(({ value }) => value === serviceTypeId))
      .map(({ serviceTypeId, serviceTypeName }) => ({ value: serviceTypeId, label: serviceTypeName }))
    return [...offered, ...earlier]
  })
  return reactive({ list, options })
}
