/** Phones keep no answers of the backend anyway. */
export const unkeptFetch: typeof fetch = (input, options) => fetch(input, options);
