export { useRephotograph } from './rephotograph/useRephotograph'
