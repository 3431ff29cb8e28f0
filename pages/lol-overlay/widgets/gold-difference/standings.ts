import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { findPlayerInfo } from '@corvantile/game-lol/overlay/players-info';
import type { GoldDifferenceData, SummonerMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { createStore } from '@corvantile/kit/store/store';
import { getLolOverlayDefaultState as snapshot, getLolOverlayGameBridge as bridge } from '../../state/bridge';

export interface Player {
  slug: string;
  name: string;
  level: number;
  netWorth: number;
}

export interface Member {
  rolename?: Rolename;
  /** Absent while the champion or its figures are unknown. */
  player?: Player;
}

export interface Standings {
  allies: Member[];
  enemies: Member[];
}

/** Only what is shown, so that the widget rests until somebody shops or levels up. */
function toStandings(data: Nullable<GoldDifferenceData>): Standings | null {
  if (!data) return null;
  const toMember = (member: SummonerMatchData, isAlly: boolean): Member => {
    const { rolename, champion } = member;
    const info = findPlayerInfo(data.playersInfo, member, isAlly);
    if (!info?.championSlug || !champion) return { rolename };
    return { rolename, player: { ...champion, level: info.level, netWorth: info.netWorth } };
  };
  return {
    allies: data.alliesTeam.map((ally) => toMember(ally, true)),
    enemies: data.enemiesTeam.map((enemy) => toMember(enemy, false)),
  };
}

export const standings = createStore<Standings | null>({
  first: () => toStandings(snapshot().goldDifferenceData as Nullable<GoldDifferenceData>),
  follow({ onBeat, ask, set }) {
    onBeat(Event.GOLD_DIFFERENCE_DATA_CHANGED, (data) => set(toStandings(data)));
    ask(async () => toStandings((await bridge().getGoldDifferenceData()) as GoldDifferenceData) ?? undefined);
  },
});
