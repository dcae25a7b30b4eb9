import type { Endpoint } from '../kernel/endpoint'

export const crmApi: Endpoint[] = []
