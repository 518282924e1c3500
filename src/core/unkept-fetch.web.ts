/** Leaves no answer in the browser's cache, where names and values would outlast the sign-out on a shared computer. */
export const unkeptFetch: typeof fetch = (input, options) => fetch(input, { ...options, cache: 'no-store' });
