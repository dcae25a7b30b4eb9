import type { PackageForm } from '../package'

export const blankPackage = (): PackageForm => ({
  id: '',
  seryTypeIds: [],
  seryLabelId: '',
  amountType: 0,
  seryName: '',
  seryPrice: '',
  advanceAmount: '',
  originalPrice: '',
  falseBrowserNum: '',
  falseSaleNum: '',
  serviceTerm: '',
  viewOriginal: 0,
  viewPreliminary: 0,
  viewIntensive: 0,
  viewDesign: 0,
  serviceTypeIds: [],
  seryServiceTypes: [],
  imgUrls: [],
  seryDetails: '',
  seryRelationIds: [],
  seryRelations: [],
  seryGrowScenics: [{ growNum: 1, seryScenics: [{}] }],
  seryGrowProducts: [{ growNum: 1, seryProducts: [] }],
  seryGrowServiceProducts: [{ growNum: 1, seryServiceProducts: [] }],
})

/** A stored package or draft, whose empty fields may be missing, as the form shows it. */
export function toForm(stored: Partial<PackageForm>): PackageForm {
  const form = { ...blankPackage(), ...stored }
  return {
    ...form,
    seryPrice: String(form.seryPrice ?? ''),
    advanceAmount: String(form.advanceAmount ?? ''),
    serviceTypeIds: stored.serviceTypeIds ?? form.seryServiceTypes.map(({ serviceTypeId }) => serviceTypeId),
    // a shooting without spots still has counts to enter
    seryGrowScenics: form.seryGrowScenics.map((shooting) =>
      shooting.seryScenics.length ? shooting : { ...shooting, seryScenics: [{}] },
    ),
  }
}
