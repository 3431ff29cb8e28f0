import { randomBytes } from 'node:crypto';
import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { Emitter } from '@corvantile/framework/emitter';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import { CertificateRoot } from '../../kit/certificates';
import { type Fault, jsonBody, type SiteRequest } from '../../kit/site';
import type { ScriptedGames } from '../../scripted-games/scripted-games';
import { OWN_PLAYER, type Player } from '../data-set/players';
import type { GameFolder } from '../game-folder';
import { ACCOUNTS } from '../match/line-up';
import { clientError, noContent } from './answers';
import { ClientServer } from './client-server';
import { PlayerSlots } from './player-slots';
import { Resources } from './resources';
import { RunePages } from './rune-pages';

export type Processes = Pick<ScriptedGames, 'launchGame' | 'exitGame'>;

export interface ClientOptions {
  /** With `impostor`, another program holds the port: its certificate has the same names, but another root. */
  certificate?: 'sound' | 'lapsed' | 'impostor';
  /** It is written a moment after the process can be seen: `late` leaves what lay there until `writeLockfile()`. */
  lockfile?: 'written' | 'late';
  /** From the first request on, until `server.site.behave()`. */
  fault?: Fault;
}

interface ClientEvents {
  /** What the app did in the player's name. */
  readyCheckAnswered: [accepted: boolean];
  spellsChosen: [{ spell1Id?: number; spell2Id?: number }];
  /** It quit or crashed. */
  ended: [];
}

const REGION = OWN_PLAYER.region;
const PLAYER_SLOTS = '/lol-lobby/v1/lobby/members/localMember/player-slots';
const PLAYERS_PATH = '/lol-summoner/v1/summoners/';
const ROOT_NAME = 'Stand-in game root';

/** The game's client: the program with the lobby, champion select and the end screen. */
export class GameClient extends Emitter<ClientEvents> implements AsyncDisposable {
  readonly root = new CertificateRoot(ROOT_NAME);
  /** They outlive a crash, as the account and the match do on the game's servers. */
  readonly resources = new Resources();
  readonly runePages = new RunePages(this.resources);
  readonly playerSlots = new PlayerSlots(this.resources, this.runePages);
  /** What the player has in his last match; undefined where nobody can tell. */
  runesOfMatch: number[] | undefined;
  /** Every password and token that it has made. */
  readonly secrets = new Set<string>();
  /** Whoever asks for a player's name gets no answer. */
  withholdsNames = false;
  readonly #folder: GameFolder;
  readonly #processes: Processes;
  #server: ClientServer | undefined;

  constructor(folder: GameFolder, processes: Processes) {
    super();
    this.#folder = folder;
    this.#processes = processes;
    const locale = { locale: 'en_GB', region: REGION, webLanguage: 'en', webRegion: REGION.toLowerCase() };
    this.resources.set(LcuUri.REGION_LOCALE, locale);
    this.resources.set(LcuUri.CURRENT_SUMMONER, summonerOf(OWN_PLAYER));
    for (const account of ACCOUNTS) {
      this.resources.set(PLAYERS_PATH + account.summonerId, summonerOf(account));
    }
    this.resources.set('/lol-patch/v1/game-version', '16.14.7120001+branch.releases-16-14.content.release');
  }

  /** The player has changed his name since the client was opened, which goes on telling this one. */
  tellFormerName(gameName: string): void {
    const summoner = { ...summonerOf(OWN_PLAYER), gameName };
    this.resources.set(LcuUri.CURRENT_SUMMONER, summoner);
    this.resources.set(PLAYERS_PATH + summoner.summonerId, summoner);
  }

  get isRunning(): boolean {
    return this.#server !== undefined;
  }

  /** The server of this run: its site (faults, requests), its password, its sockets. */
  get server(): ClientServer {
    if (!this.#server) throw new Error('the client does not run');
    return this.#server;
  }

  /** Each start has a new port and a new password. */
  async start({ certificate = 'sound', lockfile = 'written', fault }: ClientOptions = {}): Promise<void> {
    if (this.#server) throw new Error('the client runs already');
    const root = certificate === 'impostor' ? new CertificateRoot(ROOT_NAME) : this.root;
    const identity = root.issue('rclient', { daysLeft: certificate === 'lapsed' ? -30 : 365 });
    const password = this.newSecret();
    this.#server = await ClientServer.start(identity, password, this.resources, (request) =>
      this.#answer(request),
    );
    const { site } = this.#server;
    if (fault) site.misbehave(fault);

    if (lockfile === 'written') this.writeLockfile();
    await this.#launchProcess(site.port, password);
  }

  writeLockfile(): void {
    const { site, password } = this.server;
    this.#folder.write('lockfile', `LeagueClient:11784:${site.port}:${password}:https`);
  }

  async quit(): Promise<void> {
    this.#folder.remove('lockfile');
    await this.crash();
  }

  /** Leaves its lockfile behind. A running game goes on. */
  async crash(): Promise<void> {
    const { server } = this;
    this.#server = undefined;
    await server[Symbol.asyncDispose]();
    await this.#processes.exitGame(OwGameId.LCU_Launcher);
    this.emit('ended');
  }

  /** A password or token that must turn up nowhere in the app's files. */
  newSecret(): string {
    const secret = randomBytes(16).toString('base64url');
    this.secrets.add(secret);
    return secret;
  }

  async [Symbol.asyncDispose](): Promise<void> {
    await this.#server?.[Symbol.asyncDispose]();
  }

  #launchProcess(port: number, password: string): Promise<void> {
    const path = `${this.#folder.path}\\LeagueClientUx.exe`;
    const words = [
      path.replaceAll('\\', '/'),
      `--riotclient-auth-token=${this.newSecret()}`,
      '--riotclient-app-port=1',
      '--no-rads',
      `--region=${REGION}`,
      `--remoting-auth-token=${password}`,
      `--app-port=${port}`,
      `--install-directory=${this.#folder.path}`,
      '--no-proxy-server',
    ];
    const commandLine = words.map((word) => `"${word}"`).join(' ');
    const name = 'League of Legends Launcher';
    return this.#processes.launchGame({ classId: OwGameId.LCU_Launcher, name, path, commandLine });
  }

  #answer(request: SiteRequest): Response | Promise<Response> {
    const path = request.url.pathname;
    if (this.withholdsNames && path.startsWith(PLAYERS_PATH)) return new Promise(() => {});
    const pageId = Number(/^\/lol-perks\/v1\/pages\/(\d+)$/.exec(path)?.[1]);
    if (request.method === 'DELETE' && pageId) return this.runePages.delete(pageId);
    if (request.method === 'PUT' && pageId) return this.runePages.replace(pageId, jsonBody(request));
    switch (`${request.method} ${path}`) {
      case 'POST /lol-perks/v1/pages':
        return this.runePages.create(jsonBody(request));
      case 'PUT /lol-perks/v1/currentpage':
        return this.runePages.select(jsonBody(request));
      case `GET ${PLAYER_SLOTS}`:
        return this.playerSlots.read();
      case `PUT ${PLAYER_SLOTS}`:
        return this.playerSlots.write(jsonBody(request));
      case 'POST /riotclient/ux-show':
        return noContent();
      case 'POST /lol-matchmaking/v1/ready-check/accept':
      case 'POST /lol-matchmaking/v1/ready-check/decline':
        if (!this.resources.get(LcuUri.MATCHMAKING_READY_CHECK)) return clientError(500, 'No ready check');
        this.emit('readyCheckAnswered', path.endsWith('accept'));
        return noContent();
      case 'PATCH /lol-champ-select/v1/session/my-selection':
        if (!this.resources.get(LcuUri.CHAMP_SELECT_SESSION)) return clientError(404, 'No active delegate');
        this.emit('spellsChosen', jsonBody(request));
        return noContent();
    }
    const data = request.method === 'GET' ? this.resources.get(path) : undefined;
    return data === undefined ? clientError(404, 'Resource not found') : Response.json(data);
  }
}

/** Since players go by Riot IDs, the two older names are empty. */
function summonerOf({ summonerId, puuid, gameName, tagLine, profileIconId, level }: Player) {
  return {
    accountId: summonerId,
    displayName: '',
    gameName,
    internalName: '',
    privacy: 'PUBLIC',
    profileIconId,
    puuid,
    summonerId,
    summonerLevel: level,
    tagLine,
    unnamed: false,
  };
}
