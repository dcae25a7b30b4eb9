import type { Studio } from '../kernel/records'

/** The films of a record that keeps them as JSON: a list of `{ imgUrl, videoId }`. */
export function filmsIn({ collection }: Studio, videos: string | undefined) {
  const films = (videos ? JSON.parse(videos) : []) as { videoId: number }[]
  return films.flatMap(({ videoId }) => {
    const film = collection('media').find(videoId)
    return film ? { videoId, name: film.name, url: film.url, duration: film.duration } : []
  })
}
