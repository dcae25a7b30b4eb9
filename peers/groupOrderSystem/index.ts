import type { Endpoint } from '../kernel/endpoint'

export const groupOrderSystem: Endpoint[] = []
