/** Somebody in a ranking, whose name leads to what they have learned. */
export interface RankedPerson {
  /** The ranking of all time doesn't tell it. */
  userId?: number
  headUrl: string
  name: string
  /** With its unit. */
  value: string
  /** None where only the first ones are numbered. */
  rank: number | undefined
}

export const profileLink = ({ userId, headUrl, name }: Pick<RankedPerson, 'userId' | 'headUrl' | 'name'>) => ({
  name: 'filmPersonAge',
  query: { id: userId, imgUrl: headUrl, uersnames: name },
})
