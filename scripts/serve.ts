import { buildWeb } from './build-web.ts';

await buildWeb();
await import('../local-backend/main.ts');
