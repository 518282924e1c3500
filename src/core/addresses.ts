import { servedFrom } from './served-from';
import { PROJECT_ADDRESS, WEB_ADDRESS } from './settings';

const withoutSlash = (address: string) => address.replace(/\/+$/, '');

export const BACKEND_ADDRESS = servedFrom ?? withoutSlash(PROJECT_ADDRESS);
export const INVITE_WEB_BASE = servedFrom ?? withoutSlash(WEB_ADDRESS);
