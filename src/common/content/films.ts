import type { VideoEntry } from '@/common/uploads'

interface Film {
  videoId: number | string
  name: string
}

/** A record's films as its form lists them. */
export const filmEntries = (films: Film[] | null | undefined): VideoEntry[] =>
  (films ?? []).map(({ videoId, name }) => ({ id: Number(videoId), name, percentage: 100 }))

/** The films of a form as their record keeps them. */
export const filmsAsText = (films: VideoEntry[]) => JSON.stringify(films.map(({ id }) => ({ imgUrl: '', videoId: id })))

/** Why a form with these films can't be saved yet. */
export const unfinishedFilms = (films: VideoEntry[]) =>
  films.some(({ percentage }) => percentage < 100) ? '请先完成视频上传，或移除未完成的视频' : undefined
