/*
 * Derives the on/off constants of the game sections from a table with a row per section and a
 * column per feature. A cell is itself the reader: it holds the default and the way the build may
 * override it. `readSectionFlags` forms the name from row and column and hands it to the cell, so
 * the cells must keep the order of `FEATURES`.
 */
import { flag, looseFlag } from './config-forms';

type Cell = ((name: string) => string | boolean) | undefined;

const none = undefined;
/**
 * The loose readers return the build's text as it is, so a value may be the string "false", which
 * counts as on.
 */
const off: Cell = (name) => looseFlag(name, false);
const on: Cell = (name) => looseFlag(name, true);
/**
 * The strict readers accept only "true" from the build; anything else leaves the decision to the
 * running environment.
 */
const strictOff: Cell = (name) => flag(name, false);
const strictOn: Cell = (name) => flag(name, true);

const FEATURES = ['', '_WIKI_PAGES', '_FAVORITES', '_COMMENTS_COUNTER', '_FOCUS_MODE'];

/** The game sections of the web platform, with a cell for each of the features above. */
const SECTIONS: Record<string, Cell[]> = {
  EXAMPLE_GAME: [off, off, off, off, strictOff],
  DEADLOCK: [none, none, off, off, strictOff],
  POE_2: [none, strictOff, strictOn, off, strictOff],
  POE: [none, off, strictOn, off, strictOff],
  THE_BAZAAR: [none, none, off, off, strictOff],
  MHW: [none, none, on, off, none],
  MARVEL_RIVALS: [none, none, off, off, none],
  ELDEN_RING_NIGHTREIGN: [none, off, off, off, strictOff],
  DIABLO_4_NGF: [none, none, off, off, strictOff],
  ZZZ: [none, none, on, off, none],
  NEWS: [none, off, off, off, none],
  BORDERLANDS_4: [none, off, on, on, strictOff],
  HADES_2: [none, off, off, off, strictOff],
  LOL_NGF: [off, off, off, off, none],
  TFT_NGF: [off, off, off, off, none],
  VALORANT_NGF: [off, off, off, off, none],
  DESTINY_2_NGF: [off, off, off, off, none],
  RIFTBOUND: [none, off, off, off, strictOff],
  XKO: [none, off, off, off, strictOff],
  ENDFIELD: [none, off, off, off, strictOff],
  MARATHON: [none, off, off, off, strictOff],
  OVERWATCH: [none, off, off, off, strictOff],
  STS_2: [none, off, off, off, strictOff],
  NTE: [off, off, off, off, strictOff],
  GI: [off, off, off, off, strictOff],
  WOWFOR: [off, off, off, off, strictOff],
  HSR: [off, off, off, off, strictOff],
  WUWA: [off, off, off, off, strictOff],
};

/**
 * The replacement serves both as the key that is read and as the name in the result.
 */
const IRREGULAR_NAMES: Record<string, string> = {
  IS_EXAMPLE_GAME_WIKI_PAGES_ENABLED: 'IS_EG_WIKI_PAGES_ENABLED',
  IS_DIABLO_4_NGF_FOCUS_MODE_ENABLED: 'IS_DIABLO_4_FOCUS_MODE_ENABLED',
};

export function readSectionFlags(): Record<`IS_${string}_ENABLED`, string | boolean> {
  const entries = Object.entries(SECTIONS).flatMap(([section, cells]) =>
    cells.flatMap((read, column) => {
      // `ZZZ` in column 2 gives `IS_ZZZ_FAVORITES_ENABLED`; column 0 adds nothing, as in
      // `IS_NTE_ENABLED`.
      const regular = `IS_${section}${FEATURES[column]}_ENABLED`;
      const name = IRREGULAR_NAMES[regular] ?? regular;
      // An empty cell leaves no constant at all, rather than one that is false.
      return read ? [[name, read(name)] as const] : [];
    }),
  );
  return Object.fromEntries(entries);
}
