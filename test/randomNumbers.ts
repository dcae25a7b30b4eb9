/** Random numbers from 0 up to a limit: the same ones for the same seed, so that a red test can be run again as it was. */
export function randomNumbers(seed: number) {
  let state = seed
  return (limit: number) => {
    state = (state * 48_271) % 2_147_483_647
    return state % limit
  }
}
