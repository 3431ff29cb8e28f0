export const FirestoreDocStatus = { Updated: 0, NoChanges: 1, Error: 2 } as const;

export type FirestoreDocStatus = (typeof FirestoreDocStatus)[keyof typeof FirestoreDocStatus];

/** Absent for a document that does not exist. */
export type DocumentData = Readonly<Record<string, unknown>> | undefined;

/**
 * The backends push nothing. They hand out the connection details of a document in a realtime store, and
 * change that document when there is something to fetch.
 */
export interface DocumentStoreService {
  /** Reports the document's data at once and after every change. Rejects when the watch cannot be set up. */
  firestoreConnectAndListenToDoc(
    connectionDetailsBase64: string,
    onData: (data: DocumentData) => unknown,
  ): Promise<Disposable>;
  /** The document's first valid status. Rejects when none comes within three minutes. */
  firestoreWaitForDocStatusChange(connectionDetailsBase64: string): Promise<FirestoreDocStatus>;
}
