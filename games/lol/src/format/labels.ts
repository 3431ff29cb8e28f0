// Display texts, in the language of the moment. A value that the backend added since has no label.

import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Rolename, SkillKey, TeamKind, VirtualQueue } from '../api/dynamic/enums.generated';
import type { LolSummonerRank } from '../types/ranks';

/**
 * The second half demands a label for every known key. The first lets any text be looked up, so a
 * lookup can still miss at run time.
 */
type Labels<Key extends string, Label = string> = Readonly<Record<string, Label> & Record<Key, Label>>;
/**
 * The formatters pick by position: 0 is the long label, 1 the short one.
 */
type LongAndShort = readonly [long: string, short: string];

const ROLES: Labels<Rolename> = {
  ADC: 'Bot',
  JUNGLE: 'Jungle',
  MID: 'Mid',
  SUPPORT: 'Support',
  TOP: 'Top',
  UNKNOWN: 'Unknown',
};

/**
 * UNKNOWN has no entry, so `formatRoleStats` gives it the general text.
 */
const ROLE_STATS: Labels<Exclude<Rolename, 'UNKNOWN'>> = {
  ADC: 'ADC Stats',
  JUNGLE: 'Jungle stats',
  MID: 'Mid stats',
  SUPPORT: 'Support stats',
  TOP: 'Top stats',
};

const SIDES: Labels<TeamKind> = { BLUE: 'Blue side', RED: 'Red side' };

/**
 * Both names of the blind queue share their labels. With `short`, BLIND_PICK gives 'Blind' instead
 * of 'Normal Blind'.
 */
const QUEUES: Labels<VirtualQueue, LongAndShort> = {
  QUICK_PLAY: ['Quick Play', 'Quick Play'],
  SWIFTPLAY: ['Swift Play', 'Swift Play'],
  BLIND_PICK: ['Normal Blind', 'Blind'],
  NORMAL_BLIND: ['Normal Blind', 'Blind'],
  NORMAL_DRAFT: ['Normal Draft', 'Draft'],
  RANKED_SOLO: ['Ranked Solo', 'Solo'],
  RANKED_FLEX: ['Ranked Flex', 'Flex'],
  SCOUTING_GROUNDS: ['', ''],
  ARAM: ['ARAM', 'ARAM'],
  ARENA: ['Arena', 'Arena'],
  NEXUS_BLITZ: ['Nexus', 'Nexus'],
  OTHER: ['Unknown Queue', 'Unknown'],
  UNKNOWN: ['Unknown Queue', 'Unknown'],
};

/**
 * The keys are in lower case, as `normalizeSummonerRank` returns them; a raw GOLD would find
 * nothing.
 */
const RANKS: Labels<LolSummonerRank, LongAndShort> = {
  unranked: ['Unranked', 'U'],
  iron: ['Iron', 'I'],
  bronze: ['Bronze', 'B'],
  silver: ['Silver', 'S'],
  gold: ['Gold', 'G'],
  platinum: ['Platinum', 'P'],
  emerald: ['Emerald', 'E'],
  diamond: ['Diamond', 'D'],
  master: ['Master', 'M'],
  grandmaster: ['Grandmaster', 'GM'],
  challenger: ['Challenger', 'C'],
  'scouting grounds': ['Scouting Grounds', 'C'],
};

export const SkillKeyLetter: Readonly<Record<SkillKey, string>> = {
  PASSIVE: 'P',
  Q: 'Q',
  W: 'W',
  E: 'E',
  R: 'R',
};

export function formatRolename(position: Nullable<Rolename>): string | undefined {
  return translate(ROLES[position ?? '']);
}

export function formatRoleStats(role: Nullable<Rolename>): string {
  // The fallback goes through `t` too, so it is translated like the others, and the result is
  // never undefined.
  return t(ROLE_STATS[role ?? ''] ?? 'Role stats');
}

// @unused
export function formatTeamSide(side: Nullable<TeamKind>): string | undefined {
  return translate(SIDES[side ?? '']);
}

export function formatQueueType(queueType: Nullable<VirtualQueue>, short = false): string | undefined {
  // The `?.` covers a queue without an entry, which would otherwise throw when its label is
  // picked.
  return translate(QUEUES[queueType ?? '']?.[short ? 1 : 0]);
}

export function formatPlayerRank(playerRank: Nullable<LolSummonerRank>, short = false): string | undefined {
  return translate(RANKS[playerRank ?? '']?.[short ? 1 : 0]);
}

/**
 * The tables hold English texts that double as the keys for `t`: 'Jungle' becomes 'Dschungel' once
 * German is set. Rewording a label therefore needs its translations to be re-keyed. Translating at
 * each call, not when the tables are built, lets a change of language take effect.
 */
function translate(label: string | undefined): string | undefined {
  // A missing or empty label is returned as it is and does not reach `t`.
  return label && t(label);
}
