import { buildWeb } from '../scripts/build-web.ts';

/** The journeys run in the built app, so it has to be the present one. */
export default () => buildWeb();
