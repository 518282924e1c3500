import { onDeparture } from '@/core/departure';

import type { EntryForm } from './entry-form';

/** A new entry that is not known to be stored, with all that another sheet needs to go on with it. */
export type KeptEntry = {
  /** The name of its form, by which the next attempt to save it is known as a repeat. */
  name: string;
  form: EntryForm;
  /** The household's when the amount was typed. */
  currency: string;
  /** What its sheet began with, if it opened filled in. */
  begun?: string;
};

/** Those whose sheets are closed. */
let kept = new Set<KeptEntry>();
// What is still being read from the device then comes among those of the person who has left.
onDeparture(() => {
  kept = new Set();
});

export const keptEntries = (): Set<KeptEntry> => kept;

/** What the next sheet goes on with. One that opens filled in, such as a fund's, only does with what began the same. */
export const keptFor = (begun: string | undefined): KeptEntry | undefined =>
  [...kept].find((entry) => !begun || entry.begun === begun);
