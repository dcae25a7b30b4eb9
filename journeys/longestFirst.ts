import { BaseSequencer, type TestSpecification } from 'vitest/node'

/** What takes minutes begins first, or the last of it would run alone while the other processors rest. */
const longest = [
  'exams',
  'windowKills',
  'directKills',
  'cloudKills',
  'windowComesBack',
  'wholeRoad',
  'university',
  'selectionWindow',
  'unsavedWork',
  'samePlaces',
  'scheduleBoard',
  'printing',
  'payments',
  'organisation',
  'selectionList',
  'signIn',
  'downloads',
  'session',
]
const placeOf = ({ moduleId }: TestSpecification) => {
  const place = longest.findIndex((name) => moduleId.endsWith(`/${name}.test.ts`))
  return place < 0 ? longest.length : place
}

export class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    return (await super.sort(files)).toSorted((one, other) => placeOf(one) - placeOf(other))
  }
}
