/** Without the letters and digits that are easily mistaken for each other. */
const letters = 'ABCDEFGHJKMNPQRSTWXYZabcdefhijkmnprstwxyz2345678'

/** A random name for a file in cloud storage, with the extension of the user's file. */
export function randomFileName(fileName: string) {
  const name = Array.from({ length: 10 }, () => letters[Math.floor(Math.random() * letters.length)]).join('')
  const point = fileName.lastIndexOf('.')
  return point < 0 ? name : name + fileName.slice(point)
}
