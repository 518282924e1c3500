import { uuid } from 'expo';

/** An id that nobody else can guess. */
export const randomId = (): string => uuid.v4();
