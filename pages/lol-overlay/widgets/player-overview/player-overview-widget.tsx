/*
 * Shows both teams lane by lane, with a comparison of their damage above when it is known. The
 * outer widget reads the switches, the scale and the resolution and has the frame placed; the
 * inner panel reads the match data itself. Closing the widget only hides the frame, whereas
 * disabling it also takes the panel out. So the panel keeps up with the match while closed and is
 * ready when opened.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { rolenameIconModern } from '@corvantile/game-lol/format/game-images';
import { formatRolename } from '@corvantile/game-lol/format/labels';
import { LolInGameOverlayHotkeysElectron as Hotkey } from '@corvantile/game-lol/overlay/hotkeys';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { findPlayerByRolename } from '@corvantile/game-lol/rules/match/roles';
import { DefaultRoleNames } from '@corvantile/game-lol/types/roles';
import { Icon } from '@corvantile/kit/images/icon';
import { Panel } from '@corvantile/kit/panels/panel';
import { WidgetHeader } from '@corvantile/kit/panels/widget-header';
import { cx } from '@corvantile/kit/theme/cx';
import { memo } from 'react';
import { WidgetFrame } from '../../frame/widget-frame';
import { useGeneralMatchData } from '../../state/match';
import { useOverlayClientResolution, useOverlaySettings, useWidgetKey } from '../../state/overlay';
import { useWidgetEnabled, useWidgetOpen, useWidgetShown } from '../../state/widgets';
import { placePlayerOverview } from './placement';
import { SummonerMatchCard } from './summoner-match-card';
import { TeamDamageComparison } from './team-damage-comparison';
import styles from './player-overview.module.css';

export function PlayerOverviewWidget() {
  const isEnabled = useWidgetEnabled(WidgetName.PLAYER_OVERVIEW);
  const isOpen = useWidgetOpen(WidgetName.PLAYER_OVERVIEW);
  // Both hooks run at every drawing because they stand in an array; joined by || the second would
  // be skipped whenever the first is true, which breaks the order of hooks.
  const sidePanels = [useWidgetShown(WidgetName.GAME_OVERVIEW), useWidgetShown(WidgetName.MATCHUP_INFO)];
  const { scale } = useOverlaySettings();
  const resolution = useOverlayClientResolution();
  // Without a resolution there is no screen to place the panel on. The return stands after the
  // last hook, so their number stays the same.
  if (!resolution) return null;
  const screen = { width: resolution.logicalWidth, height: resolution.logicalHeight };
  // Side panels count only while this widget is open; when closed it is placed as if there were
  // none. isCompact is split off because the panel needs it, while the rest goes to the frame.
  const { isCompact, ...frame } = placePlayerOverview(screen, scale, isOpen && sidePanels.includes(true));
  return (
    <WidgetFrame {...frame} hidden={!isEnabled || !isOpen}>
      {isEnabled && <PlayerOverviewPanel isCompact={isCompact} />}
    </WidgetFrame>
  );
}

/** Laid out while hidden, and not drawn again for its opening. */
const PlayerOverviewPanel = memo(function PlayerOverviewPanel({ isCompact }: { isCompact: boolean }) {
  // With isCompact as the only prop, a change of place or scale in the frame does not reach the
  // panel. It is drawn again for that prop and for what its own two hooks report.
  const match = useGeneralMatchData();
  const hotkey = useWidgetKey(Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE);
  // Both teams must be there, or nothing is drawn, not even the header.
  if (!match?.alliesSummonersMatchInfo || !match.enemiesSummonersMatchInfo) return null;
  const { alliesTeamAdDamage, enemiesTeamAdDamage } = match;
  return (
    <Panel className={cx(styles.panel, isCompact && styles.compact)}>
      <WidgetHeader
        title={t('Player Overview')}
        hotkey={hotkey}
        hotkeyDesc={t('Show / Hide Player Overview')}
        className={styles.header}
      />
      {isDef(alliesTeamAdDamage) && isDef(enemiesTeamAdDamage) && (
        <TeamDamageComparison alliesAdShare={alliesTeamAdDamage} enemiesAdShare={enemiesTeamAdDamage} />
      )}
      <div className={styles.lanes}>
        {DefaultRoleNames.map((role) => {
          const ally = findPlayerByRolename(role, match.alliesSummonersMatchInfo);
          const enemy = findPlayerByRolename(role, match.enemiesSummonersMatchInfo);
          return (
            <div key={role} role="row" className={styles.lane}>
              {ally ? <SummonerMatchCard player={ally} /> : <div />}
              <Icon
                src={rolenameIconModern(role)}
                alt={formatRolename(role)}
                size={24}
                className={styles.role}
              />
              {enemy && <SummonerMatchCard player={enemy} isEnemy />}
            </div>
          );
        })}
      </div>
    </Panel>
  );
});
