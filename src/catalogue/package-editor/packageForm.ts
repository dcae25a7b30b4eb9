import { filled, type PackageForm } from '../package'
import { blankBasics } from '../package-fields/blankBasics'

export const blankPackage = (): PackageForm => ({
  ...blankBasics(),
  seryTypeIds: [],
  seryLabelId: '',
  amountType: 0,
  serviceTypeIds: [],
  seryServiceTypes: [],
  seryDetails: '',
  seryGrowScenics: [{ growNum: 1, seryScenics: [{}] }],
  seryGrowProducts: [{ growNum: 1, seryProducts: [] }],
  seryGrowServiceProducts: [{ growNum: 1, seryServiceProducts: [] }],
})

/** A stored package or draft as the form shows it. */
export function toForm(stored: Partial<PackageForm>): PackageForm {
  const form = { ...blankPackage(), ...filled(stored) }
  return {
    ...form,
    seryPrice: String(form.seryPrice),
    advanceAmount: String(form.advanceAmount),
    serviceTypeIds: stored.serviceTypeIds ?? form.seryServiceTypes.map(({ serviceTypeId }) => serviceTypeId),
    // a round without spots still has counts to enter
    seryGrowScenics: form.seryGrowScenics.map((round) =>
      round.seryScenics.length ? round : { ...round, seryScenics: [{}] },
    ),
  }
}
