/**
 * The contract between the pages and the desktop host.
 *
 * The host puts `window.desktopHost` on every page of the application, embedded ones included, before the page's own
 * scripts run. In a plain browser, and in foreign pages, it is absent.
 */
export interface DesktopHost extends HostCalls {
  /** The number of the client's release that is running. */
  readonly version: string
  /** The user's home folder. */
  readonly homeFolder: string

  joinPath(...parts: string[]): string

  /** The full path of a file that the user chose or dropped. */
  pathOf(file: File): Promise<string>

  /**
   * The files at these paths, in their order, as if the user had chosen them: they are read from the disk while they are
   * sent. One that isn't there fails when it is read.
   */
  filesOf(paths: string[]): Promise<File[]>

  /** Fetches an address into a file on disk. Ends with the page that asked for it. */
  downloadFile(order: DownloadOrder, onProgress?: (progress: DownloadProgress) => void): RunningDownload

  /** Reports every address that the page embedded in `frame` is about to go to. Returns what ends the reports. */
  watchFrame(frame: HTMLIFrameElement, onNavigate: (address: string) => void): () => void

  send<C extends keyof MessagesToHost>(channel: C, ...payload: Payload<MessagesToHost[C]>): void

  /** Listens to a channel of the host. Returns what ends the listening. */
  on<C extends keyof MessagesFromHost>(channel: C, listener: (payload: MessagesFromHost[C]) => void): () => void
}

/** Calls that carry plain data only. Each rejects with a `HostError`. Paths are full paths. */
export interface HostCalls {
  exists(path: string): Promise<boolean>
  readText(path: string): Promise<string>
  /** Replaces the file whole; missing folders on the way are an error. */
  writeText(path: string, text: string): Promise<void>
  list(folder: string): Promise<string[]>
  stat(path: string): Promise<FileStat>
  /** Makes the folder with its parents; fine when it is there already. */
  makeFolder(folder: string): Promise<void>
  /** Within one disk. A file that stands at `to` is replaced. */
  moveFile(from: string, to: string): Promise<void>
  removeFile(path: string): Promise<void>
  /** The folder must be empty. */
  removeFolder(folder: string): Promise<void>
  /** Reads a zip through and compares every entry with its checksum. */
  checkArchive(path: string): Promise<void>
  /** Checks a zip likewise, makes a folder of it and then deletes it, unless an entry has no name to lie under. */
  unpack(order: UnpackOrder): Promise<void>
  /** Makes the copies of a JPEG or PNG. They are the caller's to remove; what is left goes after the host's next start. */
  copyPhoto(path: string): Promise<PhotoCopies>

  /**
   * An address at which the page can show or fetch a file on disk, until the host ends. For a folder it ends with "/",
   * and every file below is found by adding its encoded path.
   */
  localAddress(path: string): Promise<string>
  /** Shows the file or folder selected in the system's file manager. */
  showInFolder(path: string): Promise<void>
  /** `filePaths` is empty when the user cancelled. */
  openDialog(kinds: OpenDialogKind[]): Promise<{ filePaths: string[] }>

  /** The network adapter's address, as "00:16:3e:5e:6c:01". Rejects when the computer has none. */
  hardwareAddress(): Promise<string>

  /** Opens a window of the application, or brings the one of that name to the front. */
  openWindow(order: WindowOrder): Promise<void>
  /** Closes the window of the calling page, whoever opened it. */
  closeWindow(): Promise<void>
  openDevTools(): Promise<void>

  /** Has the end of a session on the disk, where no breakdown undoes it. */
  noteEndedSession(token: string): Promise<void>
  /** Whether the session has ended, although the browser may have brought it back after a breakdown. */
  isEndedSession(token: string): Promise<boolean>

  /** Whether this computer has a protected store; without one the three calls below reject. */
  hasSecretStore(): Promise<boolean>
  saveSecret(key: string, secret: string): Promise<void>
  readSecret(key: string): Promise<string | null>
  deleteSecret(key: string): Promise<void>
}

export interface HostError extends Error {
  /** The system's code such as "ENOENT", "ENOSPC", "EPERM"; "HTTP" when a server refused a download; "DAMAGED" for a zip. */
  code?: string
  /** With "HTTP": the reply's status. */
  status?: number
}

export interface FileStat {
  mtimeMs: number
  size: number
  isFile: boolean
  /** The path is a link, and the other fields tell of what it leads to. Removing it as a file removes the link alone. */
  isLink: boolean
}

export type OpenDialogKind = 'openFile' | 'openDirectory'

export interface WindowOrder {
  /** Hash route such as "#/orderTaking". */
  route: string
  name: string
  width?: number
  height?: number
  /** Opened out of sight; a message shows it later. */
  hidden?: boolean
  /** A window that is open already loads its page anew. */
  reload?: boolean
}

export interface DownloadOrder {
  address: string
  path: string
  /** Goes on after the bytes that the file holds already. */
  resume?: boolean
}

export interface UnpackOrder {
  path: string
  /** Must not be there yet. */
  folder: string
}

/** Paths of files in the photo's own format: at its size but lighter, and 300 px wide. */
export interface PhotoCopies {
  sample: string
  thumbnail: string
}

export interface DownloadProgress {
  /** Bytes in the file, resumed ones included. */
  received: number
  /** 0 when the server does not tell. */
  total: number
}

export interface RunningDownload {
  /** Rejects with a `HostError`; `code` is "ABORT_ERR" after `cancel`. What has arrived stays in the file. */
  finished: Promise<void>
  cancel(): void
}

/** Messages of a page to the host. */
export interface MessagesToHost {
  /** The page stands; a new release that never gets here makes way for the old one. */
  started: undefined
  /** The user accepted the update. */
  handleUpdate: undefined
  /** The update window listens: the update may begin. */
  updateWindowReady: undefined
  /** The user wants the new release now. */
  restart: undefined
  /** The page that refused to go stays: it is busy, or its user has said so. */
  staysOpen: undefined
  /** The frame runs imports in a window of their own, which has to end with the main window. */
  isClose: true
  /** Whether the import window is to be seen. */
  isOnShow: boolean
  /** The export page is about to show a file in the file manager. */
  blur: undefined
  /** The user is about to choose the download folder. */
  编辑地址: undefined
}

/** Messages of the host to its pages; every window gets them. */
export interface MessagesFromHost {
  /** To one page only: it has refused to go, and this is what was wanted of it. */
  unloadRefused: { to: 'close' | 'reload' } | { to: 'leave'; address: string }
  /** True: the user no longer wants to be signed in at the next start. */
  checkboxChecked: boolean
  /** Status line of the update window. */
  message: string
  /** The new release lies ready: the update window asks whether to restart. */
  updateReady: undefined
  /** 0 to 100. */
  downloadProgress: { percent: number }
  /** 0 to 1. */
  updateAppProgress: { percent: number }
}

/** Messages of the embedded export page to the main frame. */
export interface MessagesToEmbedder {
  /** Open the developer tools. */
  控制台: undefined
  /** A file is about to be shown in the file manager. */
  隐藏: undefined
  /** Choose another download folder. */
  编辑地址: undefined
}

/** Messages of the main frame to the embedded export page. */
export interface MessagesToEmbedded {
  /** The chosen download folder. */
  edit: string
}

/** A channel without a payload takes no second argument. */
export type Payload<P> = P extends undefined ? [] : [payload: P]

declare global {
  interface Window {
    readonly desktopHost?: DesktopHost
  }
}
