import { DEPLOYMENT } from './deployment';

/** The origin of our images and videos, without a trailing slash. */
export const CDN_URL_NEW = DEPLOYMENT.CDN_URL;
