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
import { memo } from 'react';
import type { WidgetLayoutConfig } from '../../frame/layout';
import { WidgetFrame } from '../../frame/widget-frame';
import { useGeneralMatchData } from '../../state/match';
import { useHotkeyBinding } from '../../state/overlay';
import { useWidgetEnabled, useWidgetOpen } from '../../state/widgets';
import { SummonerMatchCard } from './summoner-match-card';
import { TeamDamageComparison } from './team-damage-comparison';
import styles from './player-overview.module.css';

const playerOverviewWidgetConfig: WidgetLayoutConfig = {
  dimensions: { width: 1080, height: 1078 },
  offsets: { sideGap: 20 },
  zIndex: 500,
};

export function PlayerOverviewWidget() {
  const isEnabled = useWidgetEnabled(WidgetName.PLAYER_OVERVIEW);
  const isOpen = useWidgetOpen(WidgetName.PLAYER_OVERVIEW);
  return (
    <WidgetFrame widgetConfig={playerOverviewWidgetConfig} hidden={!isEnabled || !isOpen}>
      {isEnabled && <PlayerOverviewPanel />}
    </WidgetFrame>
  );
}

/** Laid out while hidden, and not drawn again for its opening. */
const PlayerOverviewPanel = memo(function PlayerOverviewPanel() {
  const match = useGeneralMatchData();
  const hotkey = useHotkeyBinding(Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE);
  if (!match?.alliesSummonersMatchInfo || !match.enemiesSummonersMatchInfo) return null;
  const { alliesTeamAdDamage, enemiesTeamAdDamage } = match;
  return (
    <Panel className={styles.panel}>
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
