import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import type {
  InGameMatchData,
  OverlayPlayerInfo,
  TeamsNetWorth,
} from '@corvantile/game-lol/overlay/widget-data';
import type { Dict } from '@corvantile/game-lol/rules/content';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { getLolOverlayDefaultState as snapshot, getLolOverlayGameBridge as bridge } from '../../state/bridge';

export type ScoredPlayer = ReturnType<typeof toScoredPlayer>;

/** Of the record that comes every second, only what is shown: that changes with a purchase or a level. */
export interface Scoreboard {
  /** By the champion's slug in lower case. */
  players: Dict<ScoredPlayer>;
  teamsNetWorth: TeamsNetWorth;
}

const scoreboard = createStore<Scoreboard | null>({
  first: () => toScoreboard(snapshot().inGameMatchData as InGameMatchData | undefined),
  follow({ onBeat, ask, set }) {
    onBeat(Event.IN_GAME_MATCH_DATA_CHANGED, (data) => set(toScoreboard(data)));
    ask(async () => toScoreboard((await bridge().getInGameMatchData()) as InGameMatchData | null));
  },
});

/** Null while hidden, so that nothing is drawn again for what nobody sees. */
export const useScoreboard = (isShown: boolean) => useStore(scoreboard, (data) => (isShown ? data : null));

function toScoreboard(data: InGameMatchData | null | undefined): Scoreboard | null {
  if (!data) return null;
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
