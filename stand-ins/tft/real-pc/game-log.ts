import { randomBytes } from 'node:crypto';
import { appendFileSync, existsSync, mkdirSync, renameSync } from 'node:fs';
import { dirname } from 'node:path';
import { isPlainRecord } from '@corvantile/corv-shared/common/types/lang';
import { stagedPath } from '@corvantile/corv-shared/desktop/types/staged-drives';

const LOG = '%LOCALAPPDATA%\\TFT\\Saved\\Logs\\TFT.log';
const QUEUE_RESOURCE = 'teambuilder/v1/tbdGameDtoV1/tft';
const MATCH_RESOURCE = 'lol-gsm-server/v1/gsm/game-update/IN_PROGRESS';

/** The log that TFT's program writes on a real PC, which holds the keys to each match. */
export class GameLog {
  /** Where it lies. */
  readonly path: string;
  /** None of them may turn up in the app's files. */
  readonly secrets = new Set<string>();
  /** Set it to false for a log that has another wording, and so names no queue that the app can read. */
  isNamingQueues = true;
  #queueId = 0;
  #phase: unknown;

  constructor(drives: string) {
    this.path = stagedPath(drives, LOG);
  }

  /** Each start of the program keeps the last log under another name. */
  begin(): void {
    mkdirSync(dirname(this.path), { recursive: true });
    if (existsSync(this.path)) renameSync(this.path, this.path.replace('.log', `-backup-${Date.now()}.log`));
    this.#phase = undefined;
    this.write('LogInit: Display: Running engine for game: TFT');
    this.enter('Frontend');
  }

  end(): void {
    this.write('LogExit: Exiting.');
  }

  write(text: string): void {
    const time = new Date()
      .toISOString()
      .replace(/[-:]/g, '.')
      .replace('T', '-')
      .replace(/\.(\d+)Z$/, ':$1');
    appendFileSync(this.path, `[${time}][ 41]${text}\r\n`);
  }

  enter(state: string): void {
    this.write(`TFT: [Standalone] TFTLobbySubsystem_1: Entering LobbyState[ETFTLobbyState::${state}]`);
  }

  /** What the log says when the provider, where there is one, reports this value. Of most it says nothing. */
  tell(name: string, value: unknown): void {
    if (name === 'lobby_info/queueId') this.#queueId = Number(value);
    else if (name === 'game_flow/phase') this.#tellPhase(value);
    else if (name === 'game_info/queue_status' && isPlainRecord(value)) this.#tellSearch(value.status);
    else if (name === 'match_info/match_id') this.#tellMatch(Number(value));
  }

  #tellPhase(phase: unknown): void {
    if (this.#phase === 'Ingame')
      this.write('TFT: [Client] TFTLobbySubsystem_1: Exiting LobbyState[ETFTLobbyState::InGame]');
    this.#phase = phase;
    if (phase === 'Lobby') this.enter('SocialMode');
    if (phase === 'Reconnect') this.enter('Reconnect');
    // After a restart the match is not named once more.
    if (phase === 'Ingame') this.enter('InGame');
    if (phase !== 'End_of_game') return;
    this.enter('EndOfGameInterstitial');
    this.enter('EndOfGameSummary');
  }

  #tellSearch(status: unknown): void {
    if (status === 'none' && this.#phase === 'Lobby') this.enter('SocialMode');
    if (status === 'finding_match') {
      this.enter('Matchmaking');
      this.#receive(QUEUE_RESOURCE, { counter: 1, phaseName: 'MATCHMAKING', queueId: this.#queueId });
    }
    if (status === 'match_found') {
      this.write('TFT: [Standalone] TFTLobbySubsystem_1: Match found, showing AFK Check Modal');
      this.#receive(QUEUE_RESOURCE, { counter: 2, phaseName: 'AFK_CHECK', queueId: this.#queueId });
    }
    if (status === 'match_accepted') this.write('TFT: [Standalone] TFTLobbySubsystem_1: Accepted match');
  }

  #tellMatch(id: number): void {
    this.#receive(MATCH_RESOURCE, {
      id,
      gameState: 'IN_PROGRESS',
      playerCredentials: {
        gameId: id,
        queueId: this.#queueId,
        serverIp: this.#newSecret(),
        encryptionKey: this.#newSecret(),
        spectatorKey: this.#newSecret(),
      },
      gameMode: 'TFT',
    });
    this.write(`LogNet: Browse: 127.0.0.1/Game/Maps/Empty?PlayerKey=${this.#newSecret()}`);
    this.write('LogNet: Welcomed by server (Level: /Game/Maps/Empty, Game: /Mode)');
  }

  /** Each message stands there twice, the second time escaped. */
  #receive(resource: string, payload: object): void {
    const text = JSON.stringify(payload, (key, value: unknown) =>
      key === 'queueId' && !this.isNamingQueues ? undefined : value,
    );
    this.write(
      `RGIOPRms: Received RMS message ID '${crypto.randomUUID()}' for resource '${resource}' service 'gsm' payload '${text}'`,
    );
    this.write(`RGIOPRms: ${JSON.stringify({ resource, payload: text })}`);
  }

  #newSecret(): string {
    const secret = randomBytes(16).toString('base64url');
    this.secrets.add(secret);
    return secret;
  }
}
