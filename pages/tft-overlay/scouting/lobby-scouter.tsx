/*
 * Draws the scouting panel of the overlay: a grid with the lobby's players, or the profile of one
 * player once a card was clicked. The widget formats the pre-game profiles with the static set
 * data, and passes the results down to whichever view is open. Match histories take another path:
 * a click asks the bridge's service to fetch, and the result arrives through the store below,
 * which is refreshed on the service's change event.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { NO_STATIC_DATA } from '@corvantile/game-tft/set-data/static-data';
import { Panel } from '@corvantile/kit/panels/panel';
import { useStore } from '@corvantile/kit/store/store';
import { use, useMemo, useState } from 'react';
import { WidgetCloseButton } from '../controls/panel-with-header';
import { bridge, refetchedStore, snapshot } from '../state/bridge';
import { useTftPreGameData } from '../state/players';
import { useTftStaticData } from '../state/set-data';
import { LobbyScouterCompetitorsView } from './lobby/lobby-view';
import { SummonerProfileView } from './profile/profile-view';
import { getLobbyArchetypes } from './records/archetypes';
import { formatCompetitors, type Summoner } from './records/competitors';
import { formatCompetitorsMatchHistories } from './records/matches';
import { ScoutingTracker } from './tracker';
import styles from './lobby-scouter.module.css';

const histories = refetchedStore({
  first: () => snapshot().competitorsMatchHistoryService,
  async getter() {
    const service = bridge().competitorsMatchHistoryService;
    // Both values are requested together, so the getter waits for the slower call and rejects if
    // either one fails.
    const [matchHistoryData, isLoading] = await Promise.all([
      service.getMatchHistoryData(),
      service.getIsLoading(),
    ]);
    return { matchHistoryData, isLoading };
  },
  event: TftEventBusKeys.TFT_MATCH_HISTORY_DATA_CHANGED,
});

export const useTftCompetitorsMatchHistory = () => useStore(histories);

/** The lobby's cards, or the profile of the player that was picked from them. */
export function LobbyScouterWidget({ gameSet }: { gameSet: string }) {
  const tracker = use(ScoutingTracker);
  const set = useTftStaticData() ?? NO_STATIC_DATA;
  const { competitors: profiles, currentSummoner } = useTftPreGameData();
  const { matchHistoryData, isLoading } = useTftCompetitorsMatchHistory();
  const competitors = useMemo(
    () => formatCompetitors(profiles, set, currentSummoner),
    [profiles, set, currentSummoner],
  );
  const archetypes = useMemo(() => getLobbyArchetypes(profiles, set), [profiles, set]);
  // Looked up by Riot ID further down. A player without an entry gives undefined, which the
  // profile view tells apart from an empty history.
  const matches = useMemo(
    () => formatCompetitorsMatchHistories(matchHistoryData.values(), set),
    [matchHistoryData, set],
  );
  const [selectedId, setSelectedId] = useState<string>();
  // The state holds the Riot ID and not the competitor, so an open profile follows newly formatted
  // data. If the player is gone from the list, nothing is found and the grid returns.
  const selected = competitors?.find(({ summoner }) => summoner.riotId === selectedId);

  // The profile opens at once, without waiting for the fetch. Until new data comes it shows what
  // the store already holds, or the spinner while the service reports loading.
  function select({ riotId }: Summoner): void {
    setSelectedId(riotId);
    void bridge().competitorsMatchHistoryService.fetchData({ riotId, region: profiles?.[0]?.region });
    tracker?.liveCompanionCompetitorElementClicked();
  }

  return (
    <Panel className={styles.panel}>
      <WidgetCloseButton
        className={styles.close}
        onClose={() => void bridge().settingsService.setIsLiveCompanionShown(false)}
      />
      <h2 className={styles.title}>{t(selected ? 'Summoner Profile' : 'Lobby Scouter')}</h2>
      {selected ? (
        <SummonerProfileView
          competitor={selected}
          gameSet={gameSet}
          matches={matches.get(selected.summoner.riotId)}
          isMatchesLoading={isLoading}
          onBack={() => setSelectedId(undefined)}
        />
      ) : (
        <LobbyScouterCompetitorsView {...{ competitors, archetypes, gameSet }} onSelectSummoner={select} />
      )}
    </Panel>
  );
}
