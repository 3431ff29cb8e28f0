import type { EventSource } from '@corvantile/framework/emitter';
import type { GameEventsProvider } from './game-events-provider.types';
import type { OverlayPackage } from './overlay-package.types';

export type PackageName = 'overlay' | 'gep' | 'utility';

export interface PackageEvents {
  /** Can come again for the same package, which has then forgotten its registered and tracked games. */
  ready: [name: PackageName, version: string];
  updated: [name: PackageName, version: string];
  'package-update-pending': [details: unknown];
  crashed: [canRecover: boolean];
  'failed-to-initialize': [name: PackageName];
}

export interface UtilityEvents {
  /** The `type` of a game is "Game"; launchers have another. */
  'game-launched': [game: { id: number; type: string }];
  'game-exit': [game: { id: number }];
}

/** Tells whether any game runs, also one that the app does not support. */
export interface UtilityPackage extends EventSource<UtilityEvents> {
  /** Nothing is reported before this call; games that run already are reported then. */
  trackGames(filter: { all: boolean; includeUnsupported: boolean }): Promise<void>;
}

export interface EmailHashes {
  sha1: string;
  sha256: string;
  md5: string;
}

export interface AdPrivacyWindowOptions {
  backgroundColor?: string;
  height?: number;
  [option: string]: unknown;
}

/**
 * Everything the app needs of the overlay platform. Its packages load on their own after the start: each is
 * absent until `packages` has reported it ready.
 */
export interface OverlayPlatform {
  readonly packages: EventSource<PackageEvents>;
  readonly overlay: OverlayPackage | undefined;
  readonly gep: GameEventsProvider | undefined;
  readonly utility: UtilityPackage | undefined;
  /** Where the packages write their own logs. It need not exist. */
  readonly logsFolder: string;

  generateUserEmailHashes(email: string): EmailHashes;
  setUserEmailHashes(hashes: EmailHashes): void;
  /** Whether this user must be shown a consent dialog. */
  isCmpRequired(): Promise<boolean>;
  openAdPrivacySettingsWindow(options: AdPrivacyWindowOptions): Promise<void>;
}
