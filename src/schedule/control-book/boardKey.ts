import { inject, type InjectionKey } from 'vue'
import type { ControlBook } from './useControlBook'

export const boardKey: InjectionKey<ControlBook> = Symbol('board')

/** For the parts of the screen, which all work on its one state. */
export const useBoard = () => inject(boardKey)!
