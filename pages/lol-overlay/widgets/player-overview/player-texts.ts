// The words on a player's card.

import { latinToArab } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { formatRolename } from '@corvantile/game-lol/format/labels';
import type { SummonerMatchInfo } from '@corvantile/game-lol/rules/match/summoner-match-info';
import { type LolSummonerRank, TierWithoutDivision } from '@corvantile/game-lol/types/ranks';

/** The only name that a card may draw. A substitute has no Riot id. */
export interface ShownName {
  text: string;
  riotId?: string;
}

export function shownNameOf(
  { summoner, champion, isCurrent }: SummonerMatchInfo,
  { isEnemy, areNamesHidden }: { isEnemy: boolean; areNamesHidden: boolean },
): ShownName {
  if (areNamesHidden && isCurrent) return { text: t('You') };
  if (!areNamesHidden && summoner?.gameName && summoner.tagLine) {
    return { text: summoner.gameName, riotId: `${summoner.gameName}#${summoner.tagLine}` };
  }
  return { text: champion?.name ?? t(isEnemy ? 'Enemy {{index}}' : 'Ally {{index}}', { index: '' }) };
}

const SHORT_RANKS = createDict({ master: 'MS', grandmaster: 'GM', challenger: 'CH' });

/** "G4", "MS", "U". */
export function formatShortRank(rank: LolSummonerRank, division: Nullable<string>): string {
  const name = rank.toUpperCase();
  const letters = SHORT_RANKS[rank] ?? name.charAt(0);
  return isStrEnumValue(TierWithoutDivision, name) ? letters : letters + (latinToArab(division) ?? '');
}

/** The backend's texts put one sign or another before two of the names. */
const PLACEHOLDER = /\{\{\s*(?:(currentChampionName)|(.Role)|.participantName|\$1)\s*\}\}/gi;

/** In one pass, so that a name which looks like a placeholder stays as it is. `escape` is applied to each value. */
export function fillPlaystyleText(
  text: string,
  { champion, rolename }: SummonerMatchInfo,
  participantName: string,
  escape = (value: string) => value,
): string {
  return text.replace(PLACEHOLDER, (_, isChampion?: string, isRole?: string) => {
    if (isChampion) return escape(champion?.name ?? '');
    return escape(isRole ? (formatRolename(rolename) ?? '') : participantName);
  });
}
