import { erpApi } from '@/common/apis'
import {
  asPicture,
  asVideo,
  fileKeyOf,
  versionsOf,
  type ListedPicture,
  type ListedVideo,
  type Photo,
} from '@/common/photos'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { mapData, withLists } from '@/core/request'

/** By which staff recognise a photo. What its camera hasn't written is empty. */
export interface Origin {
  importedBy: string
  /** Shared by all that came together. */
  importId: number
  takenAt: string
  camera: string
}

/** A photo that bears the name of others, which were there before it. The likeliest to be corrected by it stands first. */
export interface Question<Listed = Photo> {
  newer: Listed & Origin
  earlier: (Listed & Origin)[]
}

export interface QuestionsReply {
  imgs: Question<ListedPicture>[]
  videos: Question<ListedVideo>[]
}

export type PhotosOfStage = RoundKey & { status: number }

const placeOf = ({ status, ...round }: PhotosOfStage) => ({ ...roundKeyOf(round), status })

export const loadQuestions = async (place: PhotosOfStage, options?: { quiet: boolean }) =>
  mapData(
    withLists(
      await erpApi.post<QuestionsReply>('/sorvane/picture/getNamesakes', placeOf(place), options),
      'imgs',
      'videos',
    ),
    ({ imgs, videos }): Question[] => [
      ...videos.map(({ newer, earlier }) => ({
        newer: { ...newer, ...asVideo(newer) },
        earlier: earlier.map((one) => ({ ...one, ...asVideo(one) })),
      })),
      ...imgs.map(({ newer, earlier }) => ({
        newer: { ...newer, ...asPicture(newer) },
        earlier: earlier.map((one) => ({ ...one, ...asPicture(one) })),
      })),
    ],
  )

/** Without `corrected`, the newer photo is another one, and both stay. */
export interface Answer {
  newer: Photo & Origin
  corrected?: Photo & Origin
}

export const sendAnswers = (place: PhotosOfStage, answers: Answer[]) =>
  erpApi.post('/sorvane/picture/settleNamesakes', {
    ...placeOf(place),
    answers: answers.map(({ newer, corrected }) => ({
      newer: fileKeyOf(newer),
      corrected: corrected && fileKeyOf(corrected),
    })),
    versions: versionsOf(answers.flatMap(({ newer, corrected }) => (corrected ? [newer, corrected] : [newer]))),
  })
