import type { NativeCalls } from '../system/native/native-calls.types';
import type { Programs } from '../system/programs/programs.types';

/**
 * The system as video capture and text recognition need it. It stands apart from `System`, so that its double can
 * answer as Windows does while the rest of the app sees the machine that it runs on.
 */
export interface CapturePlatform {
  readonly platform: NodeJS.Platform;
  /** Holds the native helpers, in `corv-cap` and `ocr`. */
  readonly pluginsFolder: string;
  readonly native: Pick<
    NativeCalls,
    'findWindowA' | 'sendMessageA' | 'sendDataMessage' | 'killWindowProcess' | 'openEventExists'
  >;
  readonly programs: Pick<Programs, 'run' | 'start'>;
  /** Loads a native add-on once and keeps it; throws when it cannot. */
  loadAddon(file: string): unknown;
}
