/*
 * Watches single Firestore documents whose connection details arrive encoded in one string. A
 * watch decodes the details, gets or opens the project for them, signs in and then subscribes; the
 * returned disposable ends it. Projects are kept by name and shared between watches until their
 * key changes, and one upkeep serves them all from the first opening until disposal. Waiting for a
 * status is built on the same watch.
 */
import { AsyncLocalStorage } from 'node:async_hooks';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose, toDisposable } from '@corvantile/framework/disposable';
import type { Clock } from '@corvantile/framework/time/clock';
import { withTimeLimit } from '@corvantile/framework/time/waits';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { EnvService } from '../env-service/env-service.types';
import type { DocumentData, DocumentStoreService, FirestoreDocStatus } from './document-store-service.types';
import type { Project } from './firebase-project';
import { asStoreClient, endSilentConnections } from './silent-connections';
import { type ConnectionDetails, decodeConnectionDetails, readStatus } from './watched-document';

const logger = getLogger(LoggingCategory.UserDeliveryService);

const WAITING_FOR_RESPONSE_TIME_SEC = 180;
const SIGN_IN_LIMIT_MS = 30_000;
const PROXY_PERIOD_MS = 30_000;

export class DocumentStoreServiceImpl implements DocumentStoreService, AsyncDisposable {
  readonly #env: EnvService;
  readonly #clock: Clock;
  readonly #projects = new Map<string, Project>();
  /** Keeps two watches from opening or replacing the same project at once. */
  readonly #projectChanges = new SerialQueue();
  /**
   * Started with the first opened project and shared by all later ones.
   */
  #upkeep: Disposable | undefined;

  constructor(env: EnvService, clock: Clock) {
    this.#env = env;
    this.#clock = clock;
  }

  firestoreConnectAndListenToDoc(
    connectionDetailsBase64: string,
    onData: (data: DocumentData) => unknown,
  ): Promise<Disposable> {
    // What the caller does with a report is his own.
    const report = AsyncLocalStorage.bind(onData);
    return asStoreClient(() => this.#watch(connectionDetailsBase64, report));
  }

  async firestoreWaitForDocStatusChange(connectionDetailsBase64: string): Promise<FirestoreDocStatus> {
    const first = Promise.withResolvers<FirestoreDocStatus>();
    // The using declaration ends the watch on a status and on a timeout alike. Later valid
    // statuses change nothing, as a promise resolves only once.
    using _watch = await this.firestoreConnectAndListenToDoc(connectionDetailsBase64, (data) => {
      const status = readStatus(data);
      if (status !== null) first.resolve(status);
    });
    const limitMs = WAITING_FOR_RESPONSE_TIME_SEC * 1000;
    // The 180 seconds begin once the watch is set up, so time spent on signing in is not counted.
    const status = await withTimeLimit(this.#clock, limitMs, first.promise, 'firestore - response timeout');
    logger.info('firestore - unsubscribe');
    return status;
  }

  async [Symbol.asyncDispose](): Promise<void> {
    // Openings still in the queue must finish first, or a project could enter the map after the
    // others were closed and stay open.
    await this.#projectChanges.idle();
    await Promise.all(this.#projects.values().map((project) => project.close()));
    this.#projects.clear();
    dispose(this.#upkeep);
  }

  async #watch(
    connectionDetailsBase64: string,
    onData: (data: DocumentData) => unknown,
  ): Promise<Disposable> {
    const details = decodeConnectionDetails(connectionDetailsBase64);
    const { project_id, database_id, collection_id, document_id } = details;
    logger.debug('firestore - listen to doc changes ', {
      project_id,
      database_id,
      collection_id,
      document_id,
    });

    // Promise.try catches a handler that throws as well as one whose promise rejects, so neither
    // disturbs the watch.
    const report = (data: DocumentData) => {
      logger.debug('firestore - doc data: ', data);
      Promise.try(onData, data).catch(logFailure('onDocumentData error '));
    };
    try {
      // Only the opening is queued. Signing in happens outside the queue, so a slow sign-in does
      // not hold up other watches.
      const project = await this.#projectChanges.add(() => this.#projectOf(details));
      const userId = await withTimeLimit(this.#clock, SIGN_IN_LIMIT_MS, project.signIn(details.auth_token));
      logger.debug('firestore - user: ', userId);
      // From here on the caller holds the watch, and later subscription errors are only logged.
      return toDisposable(project.watch(details, report, logFailure('onSnapshot error ')));
    } catch (error) {
      logFailure('prepare failed: ')(error);
      throw error;
    }
  }

  #keepUp(): Disposable {
    const owned = new DisposableStack();
    owned.use(endSilentConnections(this.#clock));
    // The map is read at each tick, so projects opened or replaced after the upkeep began are
    // covered too.
    const followProxy = () => this.#projects.forEach((project) => void project.followProxy());
    owned.use(this.#clock.every(PROXY_PERIOD_MS, () => asStoreClient(followProxy)));
    return owned;
  }

  /**
   * Must run inside the queue: between the lookup and the final set it awaits twice, and a second
   * caller in that gap would open the same project again.
   */
  async #projectOf(details: ConnectionDetails): Promise<Project> {
    const name = `${details.project_id}-${details.database_id}`;
    const known = this.#projects.get(name);
    if (known && known.apiKey === details.web_api_key) return known;
    // Removed before closing, so that a failure in closing or opening leaves no closed project to
    // be found by the next watch.
    this.#projects.delete(name);
    await known?.close();
    const { openProject } = await import('./firebase-project');
    this.#upkeep ??= this.#keepUp();
    const project = openProject(name, details, this.#env.getConfig(), this.#clock);
    this.#projects.set(name, project);
    return project;
  }
}

/** The message only: the client's errors carry what the server answered, tokens included. */
function logFailure(what: string): (error: unknown) => void {
  return (error) => logger.error(`firestore - ${what}`, { message: getErrorMessage(error) });
}
