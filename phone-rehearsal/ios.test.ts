import { rehearse } from './rehearse.ts';

rehearse('ios');
