import { userInfo } from '../session'

/** Route guard: only who is signed in goes on, everybody else to the sign-in. */
export const onlySignedIn = () => userInfo() !== undefined || { name: 'login' }
