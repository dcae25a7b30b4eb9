import { isSignedIn } from '../session'

/** Route guard: only who is signed in goes on, everybody else to the sign-in. */
export const onlySignedIn = () => isSignedIn() || { name: 'login' }
