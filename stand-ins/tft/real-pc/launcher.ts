/*
 * Serves a few fixed answers about the signed-in player over a local site, and writes a lockfile
 * that tells a reader how to reach it. Starting makes a new password, opens the site, and writes
 * the lockfile with the port and that password. Quitting undoes both, and disposal is the same as
 * quitting.
 */
import { randomBytes } from 'node:crypto';
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { stagedPath } from '@corvantile/corv-shared/desktop/types/staged-drives';
import type { CertificateRoot } from '../../kit/certificates';
import { Site } from '../../kit/site';
import { OWN_PLAYER } from '../data-set/players';

const LOCKFILE = '%LOCALAPPDATA%\\Riot Games\\Riot Client\\Config\\lockfile';

/** The game maker's launcher, whose local API tells who is signed in. */
export class Launcher implements AsyncDisposable {
  /** None of them may turn up in the app's files. */
  readonly secrets = new Set<string>();
  readonly #lockfile: string;
  #site: Site | undefined;

  constructor(drives: string) {
    this.#lockfile = stagedPath(drives, LOCKFILE);
  }

  /** With a certificate of this root. */
  async start(root: CertificateRoot): Promise<Site> {
    // Fresh for each start; the set keeps the earlier ones too, so a check still covers them after
    // a restart.
    const password = randomBytes(16).toString('base64url');
    this.secrets.add(password);
    const site = (this.#site = await Site.start({ identity: root.issue('riotclient', { daysLeft: 365 }) }));
    const answers: Record<string, unknown> = {
      '/player-account/aliases/v1/active': [
        { game_name: OWN_PLAYER.gameName, tag_line: OWN_PLAYER.tagLine, active: true },
      ],
      '/riotclient/region-locale': { locale: 'en_GB', region: OWN_PLAYER.region, webRegion: 'euw' },
    };
    site.route('*', ({ url, headers }) => {
      // Basic authentication with the fixed user name "riot". A wrong or absent password gives
      // 401, and a path without an answer gives 404 once the password is right.
      const isAdmitted = headers.authorization === `Basic ${btoa(`riot:${password}`)}`;
      const answer = isAdmitted ? answers[url.pathname] : undefined;
      return answer ? Response.json(answer) : new Response(null, { status: isAdmitted ? 404 : 401 });
    });
    mkdirSync(dirname(this.#lockfile), { recursive: true });
    // Comes after the site's start, since the port is known only then, and a reader who finds the
    // file finds a site behind it.
    writeFileSync(this.#lockfile, `Riot Client:9120:${site.port}:${password}:https`);
    return site;
  }

  async quit(): Promise<void> {
    // With force, a missing file is no error, so quitting twice or before any start does no harm.
    rmSync(this.#lockfile, { force: true });
    await this.#site?.[Symbol.asyncDispose]();
    this.#site = undefined;
  }

  [Symbol.asyncDispose](): Promise<void> {
    return this.quit();
  }
}
