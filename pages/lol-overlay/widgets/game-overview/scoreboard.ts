import { createDict } from '@corvantile/corv-shared/common/utils/object';
import type {
  InGameMatchData,
  OverlayPlayerInfo,
  TeamsNetWorth,
} from '@corvantile/game-lol/overlay/widget-data';
import type { Dict } from '@corvantile/game-lol/rules/content';
import { useStore } from '@corvantile/kit/store/store';
import { widgetDataStore } from '../../state/widget-data';

export type ScoredPlayer = ReturnType<typeof toScoredPlayer>;

/** What the widget shows of its record. That comes every second, but this changes only with a purchase or a level. */
export interface Scoreboard {
  /** By the champion's slug in lower case. */
  players: Dict<ScoredPlayer>;
  teamsNetWorth: TeamsNetWorth;
}

const scoreboard = widgetDataStore('inGameMatchData', toScoreboard);

/** Null while hidden, so that nothing is drawn again for what nobody sees. */
export const useScoreboard = (isShown: boolean) => useStore(scoreboard, (data) => (isShown ? data : null));

function toScoreboard(data: InGameMatchData): Scoreboard {
  const players = createDict<ScoredPlayer>();
  for (const [slug, info] of Object.entries(data.playersInfo))
    players[slug.toLowerCase()] = toScoredPlayer(info);
  return { players, teamsNetWorth: data.teamsNetWorth };
}

function toScoredPlayer(info: OverlayPlayerInfo) {
  const { championSlug, championName, riotId, gameName, level, team, netWorth, items } = info;
  const coreItems = items.filter((item) => item.isCoreItem).length;
  return { championSlug, championName, riotId, gameName, level, team, netWorth, coreItems };
}
