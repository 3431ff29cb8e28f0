import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import { base64ToArrayBuffer, jsonParseSafe } from '../../utils/encoding';
import { type DocumentData, FirestoreDocStatus } from './document-store-service.types';

const logger = getLogger(LoggingCategory.UserDeliveryService);

export interface ConnectionDetails {
  /** A credential, never to be logged. */
  web_api_key: string;
  /** A credential, never to be logged. */
  auth_token: string;
  project_id: string;
  database_id: string;
  collection_id: string;
  document_id: string;
}

export function decodeConnectionDetails(base64: string): ConnectionDetails {
  const details = jsonParseSafe<ConnectionDetails>(new TextDecoder().decode(base64ToArrayBuffer(base64)));
  if (!details) throw new Error('firestore - invalid connectionDetailsBase64');
  return details;
}

/** Null for a report that is to be skipped. */
export function readStatus(data: DocumentData): FirestoreDocStatus | null {
  if (!data) {
    logger.debug('firestore - no data, skipping');
    return null;
  }
  const status = Object.values(FirestoreDocStatus).find((known) => known === data.Status) ?? null;
  if (status === null) logger.warn('firestore - invalid status, should be FirestoreDocStatus type, skip');
  return status;
}
