import { wholeRounds } from '@/common/packageRounds'
import { filled, type PackageForm } from '../package'
import { blankBasics } from '../package-fields/blankBasics'
import { relatedIds } from '../package-fields/relatedPackages'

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
  const rounds = wholeRounds(form)
  const served = form.seryServiceTypes.map(({ serviceTypeId }) => serviceTypeId)
  return {
    ...form,
    seryPrice: String(form.seryPrice),
    advanceAmount: String(form.advanceAmount),
    // only drafts are kept by the ids alone
    serviceTypeIds: served.length ? served : form.serviceTypeIds,
    seryRelationIds: relatedIds(form, 'id'),
    ...rounds,
    // one without spots still has counts to enter
    seryGrowScenics: rounds.seryGrowScenics.map((round) =>
      round.seryScenics.length ? round : { ...round, seryScenics: [{}] },
    ),
  }
}
