import type { VideoEntry } from '@/common/uploads'
import { idFrom } from '@/core/helpers/numbers'

interface Film {
  videoId: number | string
  name: string
}

function idsIn(videos: string | null | undefined) {
  try {
    return (JSON.parse(videos || '[]') as Pick<Film, 'videoId'>[]).map(({ videoId }) => idFrom(videoId))
  } catch {
    return []
  }
}

/** A record's films as its form lists them. Those that can't be played yet are named by its `videos` alone. */
export function filmEntries(films: Film[] | null | undefined, videos?: string | null): VideoEntry[] {
  const names = new Map((films ?? []).map(({ videoId, name }) => [idFrom(videoId), name]))
  const ids = new Set([...idsIn(videos), ...names.keys()])
  return [...ids].map((id) => ({ id, name: names.get(id) ?? '暂时无法播放的视频', percentage: 100 }))
}

/** The films of a form as their record keeps them. */
export const filmsAsText = (films: VideoEntry[]) => JSON.stringify(films.map(({ id }) => ({ imgUrl: '', videoId: id })))

/** Why a form with these films can't be saved yet. */
export const unfinishedFilms = (films: VideoEntry[]) =>
  films.some(({ percentage }) => percentage < 100) ? '请先完成视频上传，或移除未完成的视频' : undefined
