/*
 * Turns ten short sketches into full players. A sketch names its champion by slug; the champion's
 * first role becomes the player's role, and the spells follow from that. Ids and team come from
 * the position in the list, and the own player is picked by position as well. Moving a sketch
 * therefore changes its ids, perhaps its team, and possibly who sits at this computer.
 */
import type {
  PlaystyleBadgeType,
  Region,
  Rolename,
  SummonerTier,
  TeamKind,
} from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { Look } from '../../art/looks';
import { type Champion, championBySlug } from './champions';
import { SpellId } from './spells';

/** What the backend has noticed about a player's habits. */
export interface Tag {
  slug: string;
  name: string;
  /**
   * May be empty, and may hold tokens in double braces, as the name may too. Nothing here fills
   * them in.
   */
  description: string;
  type: PlaystyleBadgeType;
}

/** The look is that of the profile icon. */
export interface Player extends Look {
  gameName: string;
  tagLine: string;
  region: Region;
  puuid: string;
  summonerId: number;
  profileIconId: number;
  level: number;
  /** Null for an unranked player. */
  rank: { tier: SummonerTier; division: 'I' | 'II' | 'III' | 'IV' } | null;
  team: TeamKind;
  role: Rolename;
  champion: Champion;
  /**
   * The role's own spell first, then Flash, as `spellsOfRole` returns them.
   */
  spells: [number, number];
  /** With that champion. */
  record: [wins: number, losses: number];
  /**
   * May be empty. The objects come from `TAGS` and are shared between players, so changing one in
   * place would change it for all who have it.
   */
  tags: Tag[];
}

/**
 * `satisfies` checks each entry against `Tag` but keeps the exact keys, so a misspelt
 * `TAGS.farmer` fails to compile. One sketch takes all the values, so a tag added here shows up on
 * that player too.
 */
const TAGS = {
  farmer: {
    slug: 'good-farmer',
    name: 'Good farmer',
    description: 'Takes more minions than 8 of 10 players.',
    type: 'POSITIVE',
  },
  streak: {
    slug: 'hot-streak',
    name: 'Hot streak',
    description:
      '**{{.participantName}}** has won the last four games, and {{winRate.64}} of all as {{.Role}}.',
    type: 'POSITIVE',
  },
  specialist: {
    slug: 'specialist',
    name: '{{currentChampionName}} main',
    description: '{{$1}} plays little else than {{currentChampionName}}.',
    type: 'POSITIVE',
  },
  roamer: {
    slug: 'roamer',
    name: 'Roamer',
    description: 'Often leaves the lane to help elsewhere.',
    type: 'NEUTRAL',
  },
  blind: {
    slug: 'few-wards',
    name: 'Few wards',
    description: 'Is easily surprised from the river.',
    type: 'NEGATIVE',
  },
  reckless: {
    slug: 'reckless',
    name: 'Dives under towers without a second thought',
    description: 'Dies early more often than most.',
    type: 'NEGATIVE',
  },
  returning: { slug: 'returning', name: 'Back again', description: '', type: 'UNKNOWN' },
} satisfies Record<string, Tag>;

const { FLASH, HEAL, IGNITE, SMITE, TELEPORT } = SpellId;

/** Which spell a role takes beside the one that everybody does. */
export function spellsOfRole(role: Rolename): [number, number] {
  // Only the roles that differ are listed; for the others the lookup is undefined and `??` puts
  // Ignite in its place. JUNGLE gives Smite and Flash.
  const usual: Partial<Record<Rolename, number>> = { TOP: TELEPORT, JUNGLE: SMITE, ADC: HEAL };
  return [usual[role] ?? IGNITE, FLASH];
}

/**
 * `plays` is the slug of a champion. It is taken out before the sketch is spread, so it does not
 * end up on the player.
 */
type Sketch = Pick<
  Player,
  'gameName' | 'tagLine' | 'level' | 'rank' | 'record' | 'tags' | 'glyph' | 'hue'
> & { plays: string };

/**
 * The first five are the blue team and the rest the red one. The role is not written here, so the
 * order from top to support holds only while each champion's first role fits its place.
 */
const SKETCHES: Sketch[] = [
  {
    gameName: 'Oakenshin',
    tagLine: 'EUW',
    level: 212,
    rank: { tier: 'GOLD', division: 'I' },
    plays: 'brannoch',
    record: [41, 35],
    tags: [TAGS.farmer],
    glyph: 'castle',
    hue: 25,
  },
  {
    gameName: "Wolf o' Wick",
    tagLine: 'howl',
    level: 148,
    rank: { tier: 'PLATINUM', division: 'IV' },
    plays: 'fenwick',
    record: [63, 44],
    tags: [TAGS.streak, TAGS.roamer],
    glyph: 'stag-head',
    hue: 205,
  },
  {
    gameName: 'Night Owl',
    tagLine: 'EUW',
    level: 187,
    rank: { tier: 'GOLD', division: 'II' },
    plays: 'ysolde',
    record: [58, 42],
    tags: [TAGS.farmer, TAGS.streak, TAGS.blind],
    glyph: 'owl',
    hue: 270,
  },
  {
    gameName: 'Пустельга',
    tagLine: '0417',
    level: 96,
    rank: { tier: 'SILVER', division: 'I' },
    plays: 'kestra',
    record: [12, 17],
    tags: [TAGS.reckless],
    glyph: 'butterfly',
    hue: 45,
  },
  {
    gameName: 'Newt',
    tagLine: 'new',
    level: 31,
    rank: null,
    plays: 'odrin',
    record: [2, 1],
    tags: [],
    glyph: 'mushroom-gills',
    hue: 110,
  },
  {
    gameName: 'WWWWWWWWWWWWWWWW',
    tagLine: 'WWWWW',
    level: 403,
    rank: { tier: 'GOLD', division: 'III' },
    plays: 'gorrum',
    record: [88, 91],
    tags: [TAGS.specialist, TAGS.blind],
    glyph: 'scorpion',
    hue: 90,
  },
  {
    gameName: 'Hush',
    tagLine: 'EUW',
    level: 655,
    rank: { tier: 'MASTER', division: 'I' },
    plays: 'vesper',
    record: [204, 131],
    tags: Object.values(TAGS),
    glyph: 'raven',
    hue: 255,
  },
  {
    gameName: 'Cinder Élan',
    tagLine: 'fire',
    level: 240,
    rank: { tier: 'EMERALD', division: 'IV' },
    plays: 'ignatha',
    record: [37, 30],
    tags: [TAGS.roamer, TAGS.reckless],
    glyph: 'sea-dragon',
    hue: 12,
  },
  {
    gameName: 'Deckhand',
    tagLine: '1717',
    level: 77,
    rank: { tier: 'GOLD', division: 'IV' },
    plays: 'corsa',
    record: [0, 0],
    tags: [TAGS.returning],
    glyph: 'galleon',
    hue: 190,
  },
  {
    gameName: 'Low Tide',
    tagLine: 'EUW',
    level: 159,
    rank: { tier: 'BRONZE', division: 'II' },
    plays: 'murk',
    record: [19, 24],
    tags: [TAGS.roamer],
    glyph: 'octopus',
    hue: 170,
  },
];

/** The blue team, then the red one, each from top to support. */
export const PLAYERS: readonly Player[] = SKETCHES.map(({ plays, ...sketch }, index) => {
  const champion = championBySlug(plays);
  // Only the first role counts: reordering the roles of a champion changes the role and the spells
  // of whoever plays it.
  const [role] = champion.roles;
  // The sketch at index 2 gets a puuid ending in 2, summoner id 70003, icon 503 and the blue team;
  // index 5 is the first red one. The puuid has room for one digit of the index, so ten players
  // are the limit for this pattern.
  return {
    ...sketch,
    region: 'EUW',
    puuid: `00000000-0000-4000-8000-00000000000${index}`,
    summonerId: 70_001 + index,
    profileIconId: 501 + index,
    team: index < 5 ? 'BLUE' : 'RED',
    role,
    champion,
    spells: spellsOfRole(role),
  };
});

/** The player at this computer: Ysolde in the middle lane of the blue team. */
export const OWN_PLAYER = PLAYERS[2]!;
