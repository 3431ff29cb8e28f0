import type {
  ApplyUpdateStatus,
  UpdateCheckResult,
} from '@corvantile/corv-shared/common/types/desktop/desktop.types';

/**
 * Offers the installer that the updater process has prepared, and starts it on request. It downloads nothing
 * itself. No operation fails, and each can be handed on without the service.
 */
export interface UpdateService {
  /** Runs the updater. Callers that arrive meanwhile share that run. */
  readonly checkForUpdate: () => Promise<UpdateCheckResult>;
  /** `ALREADY_IN_PROGRESS` also for the call that started the installer. Ending the app is the installer's job. */
  readonly applyUpdate: () => Promise<ApplyUpdateStatus>;
  /** At the user's wish: checks, and tells him and the web app; true when an update is on offer. Packaged builds only. */
  readonly checkAndEmitPopupInfo: () => Promise<boolean>;
}
