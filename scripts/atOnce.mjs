import { availableParallelism, totalmem } from 'node:os'

/** How many run at once that each need so many processors and gigabytes, beside the program that starts them. */
export function atOnce({ processors, gigabytes }) {
  // a container sees the memory of the whole computer, and may use a part of it
  const memory = Math.min(totalmem(), process.constrainedMemory() || Infinity)
  const held = Math.floor(memory / (gigabytes * 1e9))
  return Math.max(1, Math.min(Math.ceil((availableParallelism() - 1) / processors), held))
}
