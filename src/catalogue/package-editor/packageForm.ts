import { filled, type PackageForm, type Rounds } from '../package'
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

/** Every round has its three lists, whatever a service has left out; one without spots still has counts to enter. */
function wholeRounds({
  seryGrowScenics: spots,
  seryGrowProducts: products,
  seryGrowServiceProducts: services,
}: Rounds) {
  return {
    seryGrowScenics: spots.map((round) => (round.seryScenics?.length ? round : { ...round, seryScenics: [{}] })),
    seryGrowProducts: spots.map(({ growNum }, place) => ({
      ...(products[place] ?? { growNum }),
      seryProducts: products[place]?.seryProducts ?? [],
    })),
    seryGrowServiceProducts: spots.map(({ growNum }, place) => ({
      ...(services[place] ?? { growNum }),
      seryServiceProducts: services[place]?.seryServiceProducts ?? [],
    })),
  }
}

/** A stored package or draft as the form shows it. */
export function toForm(stored: Partial<PackageForm>): PackageForm {
  const form = { ...blankPackage(), ...filled(stored) }
  const served = form.seryServiceTypes.map(({ serviceTypeId }) => serviceTypeId)
  return {
    ...form,
    seryPrice: String(form.seryPrice),
    advanceAmount: String(form.advanceAmount),
    // only drafts are kept by the ids alone
    serviceTypeIds: served.length ? served : form.serviceTypeIds,
    ...wholeRounds(form),
  }
}
