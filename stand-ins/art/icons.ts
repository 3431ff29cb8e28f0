// Interface icons are white: a page tints them with a mask.

import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { glyph, interfaceGlyph } from './glyphs';

/** By set, then by the name that a page asks for: the glyph that stands for it. */
const ICON_SETS = createDict<Record<string, string>>({
  'system-icons': {
    info: 'info-fill',
    question: 'question',
    'hand-pointing': 'hand-pointing',
    'down-arrow': 'caret-down-bold',
    'up-arrow': 'caret-up-bold',
    'left-arrow': 'caret-left-bold',
    'right-arrow': 'caret-right-bold',
    'left-line-arrow': 'arrow-left-bold',
    'right-line-arrow': 'arrow-right-bold',
    edit: 'pencil-simple-fill',
    check: 'check-bold',
    delete: 'trash-fill',
    '16-close': 'x-bold',
    settings: 'gear-six-fill',
    '16-view-eye': 'eye-fill',
    '16-hide-eye': 'eye-slash-fill',
    'off-notification': 'bell-slash-fill',
    'update-reload-data': 'arrows-clockwise-bold',
    'grid-view': 'squares-four-fill',
  },
  'ngf-system': { check: 'check-bold' },
  'tft-system': {
    coin: 'coins-fill',
    anomaly: 'spiral-bold',
    'locker-set': 'lock-key-fill',
    'synergy-all': 'hexagon-fill',
  },
  'side-menu-icon': {
    items: 'backpack-fill',
    'recommended-item': 'treasure-chest-fill',
    'live-companion': 'binoculars-fill',
    'team-comps': 'circles-three-fill',
    champions: 'crown-simple-fill',
    challenges: 'sword-fill',
  },
  'specific-icons': { 'double-arrow-up': 'caret-double-up-bold' },
  'item-type': { 'attack-damage': 'sword-fill' },
  'vrx-skill': { 'fighting-default': 'sword-fill' },
  'lol-specific-icons': { 'lol-enchanted-aa': 'magic-wand-fill' },
  'lol-game-objectives': { gold: 'coins-fill' },
  'game-logo': { lol: 'game-controller-fill' },
  common: { star: 'star-fill', spinner: 'circle-notch-bold' },
  'lol-ui': {
    'player-overview': 'users-three-fill',
    'game-overview': 'chart-bar-fill',
    'matchup-info': 'sword-fill',
    settings: 'gear-six-fill',
    'gold-black': 'coins-fill',
    'skill-highlighter-indicator': 'caret-double-down-bold',
  },
  'tft-ui': { 'chosen-synergy': 'sparkle-fill' },
  'item-categories': {
    armor: 'shield-fill',
    'attack-damage': 'sword-fill',
    'ability-power': 'magic-wand-fill',
    'attack-speed': 'lightning-fill',
    health: 'heart-fill',
    'crit-chance': 'crosshair-fill',
    mana: 'drop-fill',
    'magic-resist': 'shield-star-fill',
    omnivamp: 'drop-half-bottom-fill',
    'damage-amp': 'fire-fill',
    durability: 'wall-fill',
  },
  roles: { jg: 'plant-fill', sup: 'hand-heart-fill', any: 'asterisk-bold' },
});

/** The few that pages show as they are. */
const COLOURS = createDict({
  star: '#f2bf43',
  'chosen-synergy': '#f2bf43',
  'skill-highlighter-indicator': '#4efde2',
});

/**
 * Paths in a box of 24. Each runs from the lower left corner to the upper right one, so that
 * together they form the map.
 */
const LANES = createDict({ top: 'M4 20V4H20', mid: 'M4 20L20 4', bot: 'M4 20H20V4' });
/**
 * Other names for a role, in lower case. What is missing here is taken as a code already.
 */
const ROLE_CODES = createDict({ adc: 'bot', jungle: 'jg', support: 'sup', unknown: 'any' });

export function icon(set: string, name: string): string | undefined {
  const glyphName = createDict(ICON_SETS[set])[name];
  // An unlisted name ends as undefined. Colours go by name alone, whatever the set, and a name
  // without one passes undefined, which makes flat fall back to white.
  return glyphName && flat(interfaceGlyph(glyphName), 256, COLOURS[name]);
}

/** A lane is a tiny map of the three paths, with its own lit. */
export function roleIcon(role: string): string | undefined {
  // "ADC" becomes "bot" and "JUNGLE" becomes "jg", while "TOP" has no entry and is merely put in
  // lower case.
  const code = ROLE_CODES[role.toLowerCase()] ?? role.toLowerCase();
  const lane = LANES[code];
  // The codes jg, sup and any have no path on the map and take a glyph from the "roles" set. Any
  // other code that is not a lane finds nothing there either, and gives undefined.
  if (!lane) return icon('roles', code);
  // The group turns fill off, since the paths would otherwise inherit the white fill that flat
  // sets and close into solid shapes. The faint map of all three lies beneath the thick stroke of
  // the one lane.
  const map = `<g fill="none" stroke="#fff" stroke-linecap="round" stroke-linejoin="round">
    <path d="${Object.values(LANES).join('')}" stroke-width="1.5" opacity=".35"/><path d="${lane}" stroke-width="4"/>
  </g>`;
  return flat(map, 24);
}

/**
 * Takes the name of a glyph itself, not one that a page asks for, and an unknown one throws
 * instead of giving undefined.
 */
export const synergyIcon = (glyphName: string): string => flat(glyph(glyphName), 512);

/**
 * The box is the one that the body was drawn in: 256, 512 or 24. The colour is set twice, as the
 * fill for shapes that name none and as the color that a body's currentColor refers to.
 */
function flat(body: string, box: number, colour = '#fff'): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="24" height="24" viewBox="0 0 ${box} ${box}" fill="${colour}" color="${colour}">${body}</svg>`;
}
