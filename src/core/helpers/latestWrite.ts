/** Writes something that changes faster than it can be written: one state at a time, and none that is out of date. */
export function latestWrite<State extends object>(write: (state: State) => Promise<boolean>) {
  let newest: State
  let last = Promise.resolve(true)
  return {
    /** False when the state couldn't be written. */
    write(state: State) {
      newest = state
      last = last.then((isWritten) => (state === newest ? write(state) : isWritten))
      return last
    },
    settled: () => last,
  }
}
