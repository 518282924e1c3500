import { rehearse } from './rehearse.ts';

rehearse('android');
