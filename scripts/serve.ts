import { buildWeb } from './build-web.ts';

buildWeb();
await import('../local-backend/main.ts');
