/*
 * Turns the path of a picture into SVG text. A painter walks one ordered list of patterns, and the
 * first that matches passes its groups to a drawing function. Game pictures ask the caller's
 * `subject` how a slug looks, while interface pictures depend on the path alone. Nothing is cached
 * here, so each request draws anew.
 */
import { readFileSync } from 'node:fs';
import * as badges from '../art/badges';
import * as game from '../art/game-pictures';
import { icon, roleIcon, synergyIcon } from '../art/icons';
import type { Subject, SubjectKind } from '../art/looks';

/** Who a slug stands for. */
export type FindSubject = (kind: SubjectKind, slug: string) => Subject;

/** Draws from the groups of its pattern. The first family that fits a path answers for it. */
type Family = [pattern: RegExp, draw: (first: string, second: string) => string | undefined];

/** Gives the SVG for a path, and nothing for a path that no page should ask for. */
export function createPainter(subject: FindSubject): (path: string) => string | undefined {
  // The list is built once, but `subject` is asked at each drawing, so looks that are described
  // after the painter was made still count.
  const families = [...gameFamilies(subject), ...INTERFACE_FAMILIES];
  return (path) => {
    for (const [pattern, draw] of families) {
      const found = pattern.exec(path);
      // A group that is missing or took no part becomes an empty string. The search ends here even
      // if `draw` gives nothing; later families are not tried.
      if (found) return draw(found[1] ?? '', found[2] ?? '');
    }
    return undefined;
  };
}

/**
 * Patterns are not tied to the start of a path, so any prefix fits. Where a pattern allows for
 * folders, the greedy part swallows them: `/game-items/a/b/sword.png` gives the slug `sword`.
 * Where it does not, they stay in the slug: `/perks/a/b.png` gives `a/b`.
 */
function gameFamilies(subject: FindSubject): Family[] {
  return [
    [
      /\/(?:champions\/icons|summoned-units)\/(?:.+\/)?(.+)\.png$/,
      (slug) => game.portrait(subject('face', slug)),
    ],
    [/\/champions\/backgrounds\/(.+)\.jpg$/, (slug) => game.poster(subject('face', slug), 944, 424, 0.76)],
    [/\/champions\/thumbnail\/.+\/(.+)\.png$/, (slug) => game.poster(subject('face', slug), 432, 350, 0.5)],
    [
      /\/(?:champions\/abilities|summoner-spells)\/(.+)\.png$/,
      (slug) => game.ability(subject('ability', slug)),
    ],
    [/\/video\/champion-abilities\/(.+)\.png$/, (slug) => game.videoPoster(subject('ability', slug))],
    [/\/ui\/icons\/recall\.jpg$/, () => game.ability({ slug: 'recall', glyph: 'magic-portal', hue: 215 })],
    [/\/(?:summoner|profile)-icons\/(.+)\.(?:png|jpg)$/, (slug) => game.ability(subject('profile', slug))],
    [/\/game-items\/(?:.+\/)?(.+)\.png$/, (slug) => game.item(subject('item', slug))],
    [/\/perks\/(.+)\.(?:png|svg)$/, (slug) => game.rune(subject('rune', slug))],
    [
      /\/(?:arena-augments-v2|hextech-augments\/.+|anomalies\/.+|power-ups)\/(.+)\.(?:png|webp)$/,
      (slug) => game.augment(subject('augment', slug)),
    ],
    [/\/tft-synergies-.+\/24-(.+)\.svg$/, (slug) => synergyIcon(subject('synergy', slug).glyph)],
  ];
}

/**
 * Order matters at the end: `/common/icons/arrows/left.svg` must meet the pattern with two groups
 * first and become `icon('arrows', 'left')`, since the last one would fit too and give
 * `icon('common', 'arrows/left')`. Fixed words such as `common` stand in a group because `icon`
 * takes them as its first argument.
 */
const INTERFACE_FAMILIES: Family[] = [
  [/\/corvantile-logo\/.+\.svg$/, () => readFileSync(new URL('../art/logo.svg', import.meta.url), 'utf8')],
  [/\/prismaticBorder\.png$/, badges.prismaticFrame],
  [/\/augment-highlight\.png$/, badges.gleam],
  [/\/(?:overlay-welcome-popup\/bg|recommendations-loading-bg)\.png$/, game.nightSky],
  [/\/emotes\/(.+)\.webp$/, (name) => game.emote(name === 'lion' ? 'lion' : 'sad-crab')],
  [
    /\/synergies-badges\/([A-Z]+)(_headliner)?\.png$/,
    (style, mark) => badges.synergyBadge(style, mark !== ''),
  ],
  [/\/synergies-bg\/([A-Z_]+)\.png$/, badges.synergyPlate],
  [/\/rarity\/cost-(\d+)\.png$/, badges.costFrame],
  [/\/(?:hex-tiers\/|ngf-tiers\/tier-)(\w)\.svg$/, (letter) => badges.tierBadge(letter.toUpperCase())],
  [/\/rank\/(.+)-rank\.svg$/, badges.rankBadge],
  [/\/rank-icon\/summoner-tier\/(.+)\.png$/, badges.rankBadge],
  [/\/(?:lol-roles\/\d+-|rolename-icon\/)([a-zA-Z]+)/, roleIcon],
  [/\/(item-categories)\/(.+)\.svg$/, icon],
  [/\/(lol|tft)\/images\/ui\/icons\/(.+)\.svg$/, (game, name) => icon(`${game}-ui`, name)],
  [/\/common\/icons\/(.+)\/(.+)\.svg$/, icon],
  [/\/(common)\/icons\/(.+)\.svg$/, icon],
];
