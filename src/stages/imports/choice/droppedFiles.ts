import type { PickedFile } from './fileRules'

async function entriesOf(folder: FileSystemDirectoryEntry) {
  const reader = folder.createReader()
  const entries: FileSystemEntry[] = []
  // a folder comes a hundred entries at a time
  for (;;) {
    const more = await new Promise<FileSystemEntry[]>((read, fail) => reader.readEntries(read, fail))
    if (!more.length) return entries
    entries.push(...more)
  }
}

async function filesIn(entry: FileSystemEntry): Promise<PickedFile[]> {
  if (entry.isDirectory)
    return (await Promise.all((await entriesOf(entry as FileSystemDirectoryEntry)).map(filesIn))).flat()
  const file = await new Promise<File>((read, fail) => (entry as FileSystemFileEntry).file(read, fail))
  return [{ file, relativePath: entry.fullPath.slice(1) }]
}

/** All that was dropped, with all that folders hold. To be called within the event; rejects when any of it can't be read. */
export async function droppedFiles({ items }: DataTransfer) {
  const found = [...items].map(async (item): Promise<PickedFile[]> => {
    const entry = item.webkitGetAsEntry()
    if (entry?.isDirectory) return filesIn(entry)
    const file = item.getAsFile()
    return file ? [{ file, relativePath: '' }] : []
  })
  return (await Promise.all(found)).flat()
}
