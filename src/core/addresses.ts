import { servedFrom } from './served-from';
import { PROJECT_ADDRESS, WEB_ADDRESS } from './settings';

export const BACKEND_ADDRESS = servedFrom ?? PROJECT_ADDRESS;
export const INVITE_WEB_BASE = servedFrom ?? WEB_ADDRESS;
