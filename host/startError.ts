/** Why this start ends here, in one sentence for whoever started the client. */
export class StartError extends Error {
  constructor(
    message: string,
    readonly exitCode: number,
  ) {
    super(message)
  }
}

export const exitCodes = {
  /** The window of the running client is in front now: what the user wanted. */
  runningAlready: 0,
  brokenSettings: 2,
  portTaken: 3,
  notBuilt: 4,
} as const
