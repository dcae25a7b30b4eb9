import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { join, resolve } from 'node:path'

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
  notWritable: 5,
} as const

const notWritable = (folder: string, { code }: NodeJS.ErrnoException) =>
  new StartError(
    `Sorvane影楼 can't write to the folder ${resolve(folder)} (${code}). Check its rights and the free space on its disk.`,
    exitCodes.notWritable,
  )

/** Makes a folder of this user's, and tries it: rights alone don't tell of a full or locked disk. */
export async function prepareFolder(folder: string, bytes = 4096) {
  try {
    await mkdir(folder, { recursive: true, mode: 0o700 })
    const trial = await mkdtemp(join(folder, 'trial-'))
    await writeFile(join(trial, 'space'), Buffer.alloc(bytes)).finally(() => rm(trial, { recursive: true }))
  } catch (error) {
    throw notWritable(folder, error as NodeJS.ErrnoException)
  }
}
