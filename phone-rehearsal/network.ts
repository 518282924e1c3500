import { WebSocket } from 'ws';

import { PROJECT_ADDRESS } from '../src/core/settings.ts';
import type { Device } from './device.ts';
import type { Engine, Foreign } from './engine.ts';

/** In place of the assistant, which finds in every receipt one entry, noted with what its picture holds. */
async function assistantReads(body: RequestInit['body']): Promise<Response> {
  const { image, text } = await new Response(body).json();
  return Response.json({
    status: 'ok',
    items: [{ kind: 'expense', amount: 52_000, note: `${text}: ${atob(image)}` }],
  });
}

/** The device's network. It reaches the backend, at the address that the app was built for, and nothing else. */
export function startNetwork(
  { open }: Engine,
  device: Device,
  backend: string,
  tell: (event: string, data: object) => void,
) {
  const sockets = new Map<number, WebSocket>();

  async function answerTo(url: string, init: RequestInit): Promise<Response> {
    if (url.endsWith('/functions/v1/ai')) return assistantReads(init.body);
    if (!device.online || !url.startsWith(PROJECT_ADDRESS)) throw new Error(`No network to ${url}`);
    const request = {};
    open.add(request);
    try {
      const answer = await fetch(backend + url.slice(PROJECT_ADDRESS.length), init);
      // Read at once: until then the app is not at rest.
      const body = await answer.arrayBuffer();
      if (!device.hears) throw new Error(`No answer from ${url}`);
      return new Response(body.byteLength ? body : null, answer);
    } finally {
      open.delete(request);
    }
  }

  const WebSocketModule = {
    connect(url: string, _protocols: unknown, { headers = {} }: { headers?: Foreign } = {}, id: number) {
      const socket = new WebSocket(url.replace(/^ws:\/\/[^/]+/, backend.replace('http', 'ws')), { headers });
      sockets.set(id, socket);
      socket.on('open', () => tell('websocketOpen', { id, protocol: '' }));
      socket.on('message', (data: Buffer) =>
        tell('websocketMessage', { id, type: 'text', data: data.toString() }),
      );
      socket.on('close', (code, reason) => tell('websocketClosed', { id, code, reason: String(reason) }));
      socket.on('error', ({ message }) => tell('websocketFailed', { id, message }));
    },
    send: (text: string, id: number) => sockets.get(id)?.send(text),
    close: (_code: number, _reason: string, id: number) => sockets.get(id)?.close(),
    addListener() {},
    removeListeners() {},
  };

  return { answerTo, WebSocketModule };
}

export type Network = ReturnType<typeof startNetwork>;
