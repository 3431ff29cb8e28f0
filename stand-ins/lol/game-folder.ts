import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { stagedPath } from '@corvantile/corv-shared/desktop/types/staged-drives';

/** From section to setting to value. */
type Sections = Record<string, Record<string, string>>;

const GAME_SETTINGS: Sections = {
  General: { Height: '1080', Width: '1920' },
  HUD: { FlipMiniMap: '0', GlobalScale: '0.0000', MinimapScale: '1.5000' },
};

const KEY_BINDINGS: Sections = {
  GameEvents: {
    evtCastAvatarSpell1: '[d]',
    evtCastAvatarSpell2: '[f]',
    evtLevelSpell1: '[Ctrl][q]',
    evtLevelSpell2: '[Ctrl][w]',
    evtLevelSpell3: '[Ctrl][e]',
    evtLevelSpell4: '[Ctrl][r]',
    evtNormalCastSpell1: '[<Unbound>]',
  },
};

const BORDERLESS = '2';

/** The installed game, on drives that a temporary folder plays. */
export class GameFolder implements Disposable {
  /** What `System.gameFiles` takes for the computer's drives. */
  readonly drives = mkdtempSync(join(tmpdir(), 'corvantile-drives-'));
  #path = 'C:\\Riot Games\\League of Legends';
  #settings = GAME_SETTINGS;

  constructor() {
    this.#install();
  }

  /** As Windows names it. */
  get path(): string {
    return this.#path;
  }

  /** Where a file of the game really lies. */
  locate(name: string): string {
    return stagedPath(this.drives, `${this.#path}\\${name}`);
  }

  write(name: string, text: string): void {
    mkdirSync(dirname(this.locate(name)), { recursive: true });
    writeFileSync(this.locate(name), text);
  }

  remove(name: string): void {
    rmSync(this.locate(name), { recursive: true, force: true });
  }

  /** For a player who installed the game where no drive scan finds it. */
  reinstallAt(windowsPath: string): void {
    this.remove('');
    this.#path = windowsPath;
    this.#install();
  }

  get hud(): Record<string, string> {
    return this.#settings.HUD ?? {};
  }

  /** As the player does in the game's options, for example `{ FlipMiniMap: '1' }`. */
  setHud(settings: Record<string, string>): void {
    this.#settings = { ...this.#settings, HUD: { ...this.#settings.HUD, ...settings } };
    this.#install();
  }

  [Symbol.dispose](): void {
    rmSync(this.drives, { recursive: true, force: true, maxRetries: 10 });
  }

  #install(): void {
    for (const name of ['LeagueClient.exe', 'LeagueClientUx.exe', 'Game/League of Legends.exe'])
      this.write(name, '');
    // The window mode belongs to the computer, so the settings that follow the account lack it.
    const General = { ...this.#settings.General, WindowMode: BORDERLESS };
    this.write('Config/game.cfg', toIni({ ...this.#settings, General }));
    this.write('Config/input.ini', toIni(KEY_BINDINGS));
    const files = [toPersisted('Game.cfg', this.#settings), toPersisted('Input.ini', KEY_BINDINGS)];
    this.write('Config/PersistedSettings.json', JSON.stringify({ files }, null, 4));
  }
}

function toIni(sections: Sections): string {
  return Object.entries(sections)
    .flatMap(([name, settings]) => [
      '',
      `[${name}]`,
      ...Object.entries(settings).map((pair) => pair.join('=')),
    ])
    .map((line) => `${line}\r\n`)
    .join('');
}

function toPersisted(file: string, sections: Sections) {
  return {
    name: file,
    sections: Object.entries(sections).map(([section, settings]) => ({
      name: section,
      settings: Object.entries(settings).map(([name, value]) => ({ name, value })),
    })),
  };
}
