import { isSameOrigin } from '@corvantile/framework/text/origins';
import type { Session } from '../devtools/session';

/** Accepts any certificate of these origins; all others stay under the browser's own verification. */
export function trustCertificatesOf(root: Session, origins: readonly string[]): void {
  if (origins.length === 0) return;
  root.on('Security.certificateError', ({ eventId, requestURL }) => {
    const isTrusted = origins.some((origin) => isSameOrigin(origin, requestURL.replace(/^wss:/, 'https:')));
    root.post('Security.handleCertificateError', { eventId, action: isTrusted ? 'continue' : 'cancel' });
  });
  root.post('Security.enable');
  root.post('Security.setOverrideCertificateErrors', { override: true });
}
