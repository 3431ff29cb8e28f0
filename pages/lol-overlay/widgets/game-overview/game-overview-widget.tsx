/*
 * Shows the game overview as a side panel: a summary of both teams above the net worth standings.
 * The outer widget reads the scoreboard, which is null while the widget is closed, and by that one
 * value hides the frame and removes the view. The view adds the match data and passes both on to
 * the summary.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { LolInGameOverlayHotkeysElectron as Hotkey } from '@corvantile/game-lol/overlay/hotkeys';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { Tab, Tabs, TabsVariant } from '@corvantile/kit/controls/tabs';
import { NetWorthStandings } from '@corvantile/kit/lol/net-worth-standings';
import { SIDE_PANEL_LAYOUT, SidePanel } from '../../frame/side-panel';
import { WidgetFrame } from '../../frame/widget-frame';
import { useGeneralMatchData } from '../../state/match';
import { useWidgetKey } from '../../state/overlay';
import { useWidgetShown } from '../../state/widgets';
import { GameSummary } from './game-summary';
import { type Scoreboard, useScoreboard } from './scoreboard';
import styles from './game-overview.module.css';

/**
 * Given to both the tab bar and its one tab, so that this tab is the selected one.
 */
const STANDINGS = 'standings';

export function GameOverviewWidget() {
  const scoreboard = useScoreboard(useWidgetShown(WidgetName.GAME_OVERVIEW));
  return (
    <WidgetFrame widgetConfig={SIDE_PANEL_LAYOUT} hidden={!scoreboard}>
      {scoreboard && <GameOverviewView scoreboard={scoreboard} />}
    </WidgetFrame>
  );
}

function GameOverviewView({ scoreboard }: { scoreboard: Scoreboard }) {
  const match = useGeneralMatchData();
  const hotkey = useWidgetKey(Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE);
  const { alliesSummonersMatchInfo: allies, enemiesSummonersMatchInfo: enemies } = match ?? {};
  // The match may be null, hence the empty object above. Without both teams there is nothing to
  // compare, and the panel waits.
  if (!match || !allies || !enemies) return null;
  // The summary needs the power spikes of both teams. The standings need only the scoreboard and
  // show without them.
  return (
    <SidePanel title={t('Game overview')} hotkey={hotkey} hotkeyDesc={t('Show / Hide Game Overview')}>
      {match.alliesTeamPowerSpikes && match.enemiesTeamPowerSpikes && (
        <GameSummary {...{ match, allies, enemies, scoreboard }} />
      )}
      <div className={styles.standings}>
        <Tabs variant={TabsVariant.Page} value={STANDINGS}>
          <Tab value={STANDINGS} label={t('Standings')} className={styles.tab} />
        </Tabs>
        <NetWorthStandings playersInfo={scoreboard.players} />
      </div>
    </SidePanel>
  );
}
