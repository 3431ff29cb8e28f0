import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { SerialQueue } from '@corvantile/framework/async/serial-queue';
import { dispose } from '@corvantile/framework/disposable';
import { OwLiveGameFeatures as Feature } from '@corvantile/game-lol/live-data/provider-data';
import type { RiotStreamerSettingsPayload } from '@corvantile/game-lol/types/streamer-settings';
import type { Track } from '../../scripted-games/match-timeline';
import type { ScriptedGames } from '../../scripted-games/scripted-games';
import type { Chronicle } from './chronicle';
import type { LiveApi } from './live-api';
import { type Report, reportsOf } from './provider-reports';

export type ProviderLine = Partial<Pick<ScriptedGames, 'sendInfo'>>;

/**
 * The app learns of a new match over the client's socket, and only then forgets the last one. Reports that a jump
 * in time sent before that would be forgotten with it. By its second record the app is surely there.
 */
const RECORDS_BEFORE_SPEAKING = 2;

/** The platform's game events provider during a game. However far the time jumps, it sends one batch of reports. */
export class Provider {
  /** As with a real game, where there is no provider. */
  isSilent = false;
  readonly #line: ProviderLine;
  readonly #liveApi: LiveApi;

  constructor(line: ProviderLine, liveApi: LiveApi) {
    this.#line = line;
    this.#liveApi = liveApi;
  }

  /** The player switches the game's streamer mode. The game must be running. */
  setStreamerMode(settings: RiotStreamerSettingsPayload): Promise<void> {
    const value = JSON.stringify(settings);
    return this.#send({
      feature: Feature.GAME_INFO,
      category: Feature.GAME_INFO,
      key: 'streamer_settings',
      value,
    });
  }

  trackOf(game: Chronicle): Track {
    const { match } = game;
    const lastSecond = match.scenes['game-over'] - 1;
    const batches = new SerialQueue();
    let records = 0;
    let toldUntil: number | undefined;

    const report = () => {
      const [since, now] = [toldUntil, match.time];
      if (this.isSilent || records < RECORDS_BEFORE_SPEAKING || now < 0 || now > lastSecond) return;
      toldUntil = now;
      return batches.add(async () => {
        // Without the app, nobody hears the provider, and the game goes on.
        await Promise.allSettled(reportsOf(game, since, now).map((one) => this.#send(one)));
      });
    };
    const answers = this.#liveApi.on('answered', () => ++records === RECORDS_BEFORE_SPEAKING && report());
    return {
      cues: [[lastSecond, report]],
      moved: report,
      connectionChanged: () => (records = 0),
      end: () => dispose(answers),
    };
  }

  async #send(report: Report): Promise<void> {
    await this.#line.sendInfo?.({ gameId: OwGameId.LCU, ...report });
  }
}
