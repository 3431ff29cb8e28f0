import { isDef, isRecord } from '@corvantile/corv-shared/common/types/lang';
import { round } from '@corvantile/corv-shared/common/utils/math';
import type { GameClientSettings, GameHotkey } from '@corvantile/game-lol/client/game-settings';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolSettingsService);

export enum SettingsValueName {
  GLOBAL_SCALE = 'GlobalScale',
  MINI_MAP_SCALE = 'MinimapScale',
  FILP_MINI_MAP = 'FlipMiniMap',
  SUMMONER_SPELL_1_HOTKEY = 'evtCastAvatarSpell1',
  SUMMONER_SPELL_2_HOTKEY = 'evtCastAvatarSpell2',
  EVT_LEVEL_SPELL_1 = 'evtLevelSpell1',
  EVT_LEVEL_SPELL_2 = 'evtLevelSpell2',
  EVT_LEVEL_SPELL_3 = 'evtLevelSpell3',
  EVT_LEVEL_SPELL_4 = 'evtLevelSpell4',
  WINDOW_MODE = 'WindowMode',
}

export enum SettingsFileName {
  GAME_CFG = 'game.cfg',
  INPUT_INI = 'input.ini',
}

export enum SettingsSection {
  HUD = 'HUD',
  GAME_EVENTS = 'GameEvents',
  GENERAL = 'General',
}

type Place = readonly [SettingsFileName, SettingsSection];
const HUD: Place = [SettingsFileName.GAME_CFG, SettingsSection.HUD];
const KEYS: Place = [SettingsFileName.INPUT_INI, SettingsSection.GAME_EVENTS];

const settingsPath: Record<SettingsValueName, Place> = {
  GlobalScale: HUD,
  MinimapScale: HUD,
  FlipMiniMap: HUD,
  evtCastAvatarSpell1: KEYS,
  evtCastAvatarSpell2: KEYS,
  evtLevelSpell1: KEYS,
  evtLevelSpell2: KEYS,
  evtLevelSpell3: KEYS,
  evtLevelSpell4: KEYS,
  WindowMode: [SettingsFileName.GAME_CFG, SettingsSection.GENERAL],
};

/** One key name in square brackets, where the name can itself be a closing bracket. */
const hotkeyRegExp = /\[([^\]]+|\])\]/g;
const UNBOUND = '<Unbound>';
const LARGEST_MINIMAP_SCALE = 3;

/**
 * The game keeps the settings that follow the account in one JSON file, and those of this computer only in the
 * older text files. Fails for a value of the wrong kind.
 */
export async function readGameSettings(
  persisted: unknown,
  readLocalFile: (name: SettingsFileName) => Promise<string | null>,
): Promise<GameClientSettings> {
  const texts = new Map<SettingsFileName, string | null>();

  async function get<Value>(valueName: SettingsValueName, normalize: (raw: unknown) => Value) {
    const rawValue = persistedValue(persisted, valueName);
    logger.info('settings raw value from global config', { valueName, rawValue });
    if (isDef(rawValue)) return normalize(rawValue);
    logger.warn("settings raw value from global config isn't defined", { valueName, rawValue });
    const [file] = settingsPath[valueName];
    if (!texts.has(file)) texts.set(file, await readLocalFile(file));
    return localValue(texts.get(file), valueName, normalize);
  }

  return {
    globalScale: await get(SettingsValueName.GLOBAL_SCALE, toNumber),
    minimapScale: await get(SettingsValueName.MINI_MAP_SCALE, toMinimapScale),
    flipMinimap: await get(SettingsValueName.FILP_MINI_MAP, toFlag),
    summonerSpell1Hotkey: await get(SettingsValueName.SUMMONER_SPELL_1_HOTKEY, toHotkey),
    summonerSpell2Hotkey: await get(SettingsValueName.SUMMONER_SPELL_2_HOTKEY, toHotkey),
    evtLevelSpell1: await get(SettingsValueName.EVT_LEVEL_SPELL_1, toHotkeys),
    evtLevelSpell2: await get(SettingsValueName.EVT_LEVEL_SPELL_2, toHotkeys),
    evtLevelSpell3: await get(SettingsValueName.EVT_LEVEL_SPELL_3, toHotkeys),
    evtLevelSpell4: await get(SettingsValueName.EVT_LEVEL_SPELL_4, toHotkeys),
    windowMode: await get(SettingsValueName.WINDOW_MODE, toNumber),
  };
}

function persistedValue(persisted: unknown, valueName: SettingsValueName): unknown {
  const [file, section] = settingsPath[valueName];
  const sectionEntry = namedEntry(namedEntry(persisted, 'files', file), 'sections', section);
  return namedEntry(sectionEntry, 'settings', valueName)?.value;
}

function namedEntry(parent: unknown, listName: string, name: string): Record<string, unknown> | undefined {
  const list = isRecord(parent) && parent[listName];
  if (!Array.isArray(list)) return undefined;
  return list.filter(isRecord).find((entry) => String(entry.name).toLowerCase() === name.toLowerCase());
}

function localValue<Value>(
  text: string | null | undefined,
  valueName: SettingsValueName,
  normalize: (raw: string) => Value,
): Value | null {
  if (!text) {
    logger.error('local settings data is empty', { data: text });
    return null;
  }
  const rawValue = new RegExp(`${valueName}=(.*)`).exec(text)?.[1];
  logger.info('settings raw value from local config', { valueName, rawValue });
  if (!rawValue) {
    logger.error("settings raw value from local config isn't defined", { valueName, rawValue });
    return null;
  }
  logger.info('settings result value from local config', { valueName, rawValue });
  return normalize(rawValue);
}

function toNumber(raw: unknown): number | null {
  const number = Number.parseFloat(String(raw));
  return Number.isNaN(number) ? null : number;
}

function toFlag(raw: unknown): boolean | null {
  const number = toNumber(raw);
  return number === null ? null : number === 1;
}

function toMinimapScale(raw: unknown): number | null {
  const number = toNumber(raw);
  return number === null ? null : round(number / LARGEST_MINIMAP_SCALE, 1);
}

function toHotkey(raw: unknown): GameHotkey {
  const keys = Array.from(asText(raw).matchAll(hotkeyRegExp), (match) => match[1]!);
  return keys.includes(UNBOUND) ? [] : keys;
}

/** A comma can also be a key, but then it stands inside the brackets. */
function toHotkeys(raw: unknown): GameHotkey[] {
  return asText(raw)
    .split(/,(?=\[)/)
    .map(toHotkey);
}

function asText(raw: unknown): string {
  if (typeof raw !== 'string') throw new TypeError(`a hotkey is a text, not ${typeof raw}`);
  return raw;
}
