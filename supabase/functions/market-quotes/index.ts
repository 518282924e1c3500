import handler from './handler.ts';

declare const EdgeRuntime: { waitUntil(work: Promise<unknown>): void };

Deno.serve((request) =>
  handler(request, Deno.env.toObject(), { waitUntil: (work) => EdgeRuntime.waitUntil(work) }),
);
