/*
 * Shows the matchup panel: a row of both teams, the chosen champion's card and skills, and the
 * enemy being played against. Two selections drive it, one for the champion on show and one for
 * the enemy; clicks in the row and in the enemy panel set them, and two finder functions turn them
 * into what is drawn. Until match and static data are both there, the view is empty.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { LolInGameOverlayHotkeysElectron as Hotkey } from '@corvantile/game-lol/overlay/hotkeys';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { memo, useState } from 'react';
import { SIDE_PANEL_LAYOUT, SidePanel } from '../../frame/side-panel';
import { WidgetFrame } from '../../frame/widget-frame';
import { useGeneralMatchData } from '../../state/match';
import { useWidgetKey } from '../../state/overlay';
import { useStaticMatchData } from '../../state/static-data';
import { useWidgetEnabled, useWidgetOpen } from '../../state/widgets';
import { ChampionMatchupCard } from './champion-matchup-card';
import { ChampionSkillsPanel } from './champion-skills-panel';
import { MatchupTeamsRow } from './matchup-teams-row';
import { findPlayingAgainst, findShownChampion } from './playing-against';
import { PlayingAgainstPanel } from './playing-against-panel';

/**
 * Closing the panel hides it but keeps the view mounted, so the selections survive. Disabling the
 * widget unmounts the view and loses them.
 */
export function MatchupInfoWidget() {
  const isEnabled = useWidgetEnabled(WidgetName.MATCHUP_INFO);
  const isOpen = useWidgetOpen(WidgetName.MATCHUP_INFO);
  return (
    <WidgetFrame widgetConfig={SIDE_PANEL_LAYOUT} hidden={!isEnabled || !isOpen}>
      {isEnabled && <MatchupInfoView />}
    </WidgetFrame>
  );
}

/**
 * It takes no props, so with memo, opening or closing the panel doesn't by itself render the
 * contents again.
 */
const MatchupInfoView = memo(function MatchupInfoView() {
  const match = useGeneralMatchData();
  const content = useStaticMatchData();
  const hotkey = useWidgetKey(Hotkey.MATCHUP_INFO_WIDGET_TOGGLE);
  // Undefined until a click; the finder is called with it either way.
  const [selectedSlug, setSelectedSlug] = useState<string>();
  const [selectedEnemySlug, setSelectedEnemySlug] = useState<string>();
  // Has to stay below the hooks, which must run in the same order in each render.
  if (!match || !content) return null;

  const { championsDictBySlug: champions, championsCombosDict, richTextStaticData } = content;
  const champion = findShownChampion(match, champions, selectedSlug);
  if (!champion) return null;

  const { alliesSummonersMatchInfo: allies, enemiesSummonersMatchInfo: enemies } = match;
  const playingAgainst = findPlayingAgainst(match, champions, selectedEnemySlug);
  // The row needs both teams; with one missing, the rest of the panel is still drawn.
  const teams = allies && enemies && (
    <MatchupTeamsRow
      {...{ allies, enemies }}
      activeSlug={champion.slug}
      onAllyClick={setSelectedSlug}
      onEnemyClick={(slug) => {
        // A click on an enemy without a champion is ignored. The same click on an ally clears the
        // selection.
        if (!slug) return;
        // An enemy becomes both the champion on show and the opponent, whereas the enemy panel's
        // own choice changes just the opponent.
        setSelectedSlug(slug);
        setSelectedEnemySlug(slug);
      }}
    />
  );
  return (
    <SidePanel
      title={t('Matchup Info')}
      hotkey={hotkey}
      hotkeyDesc={t('Show / Hide Matchup Info')}
      pinned={teams}
    >
      {champion.powerSpikes && <ChampionMatchupCard champion={champion} />}
      <ChampionSkillsPanel champion={champion} combos={championsCombosDict[champion.slug]} />
      {playingAgainst && (
        <PlayingAgainstPanel
          {...playingAgainst}
          meta={richTextStaticData}
          onChampionChange={setSelectedEnemySlug}
        />
      )}
    </SidePanel>
  );
});
