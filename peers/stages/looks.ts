import { lookStates, stageStates } from '../../facts/orders'
import { photoStages } from '../../facts/photos'
import { appointmentTypes } from '../../facts/schedule'
import { changeStage, keyOf, type Round } from '../common/orders/records'
import { mediaOf } from '../common/stages/photoFigures'
import type { Studio } from '../kernel/records'

export const looks = [
  { name: 'lookRefiner', stage: photoStages.refiner },
  { name: 'lookDesigner', stage: photoStages.designer },
] as const
export type Look = (typeof looks)[number]

export function moveLook(studio: Studio, round: Readonly<Round>, { name }: Look, status: number) {
  changeStage(studio, round.id, name, { status })
  const appointments = studio.collection('appointments')
  for (const booked of appointments.where({ ...keyOf(round), type: appointmentTypes[name] })) {
    if (booked.status !== stageStates.done) appointments.patch(booked.id, { status })
  }
}

export const isClosed = (round: Readonly<Round>, { name }: Look) => round.stages[name].status === stageStates.done

/** With the last photo that waited for a repair, repaired or deleted, the look waits for the customer again. */
export function followRepairs(studio: Studio, round: Readonly<Round>, stage: number) {
  const look = looks.find((one) => one.stage === stage)
  if (!look || round.stages[look.name].status !== lookStates.toRepair) return
  if (!mediaOf(studio, round, stage).photos.some(({ repairAsked }) => repairAsked))
    moveLook(studio, round, look, lookStates.toLookAt)
}
