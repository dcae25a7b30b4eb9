import { inject, type InjectionKey } from 'vue'
import type { TakenControl } from './useTakenControl'

export const boardKey: InjectionKey<TakenControl> = Symbol('board')

/** For the parts of the screen, which all work on its one state. */
export const useBoard = () => inject(boardKey)!
