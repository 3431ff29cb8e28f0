/*
 * Puts a player's card together: loadout, name line and figures on top, and below them either a
 * note on the champion's figures or the playstyle tags. The shown name is chosen once and handed
 * to both the label and the tags, so streamer mode replaces it in both places.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { formatPlayerRank } from '@corvantile/game-lol/format/labels';
import type { SummonerMatchInfo } from '@corvantile/game-lol/rules/match/summoner-match-info';
import { ChampionAvatar } from '@corvantile/kit/lol/champion';
import { Panel } from '@corvantile/kit/panels/panel';
import { cx } from '@corvantile/kit/theme/cx';
import { memo } from 'react';
import { PerkIconWithTooltip, SummonerSpellIconWithTooltip } from '../../entities/icons';
import { useStreamerMode } from '../../state/streamer-mode';
import { shownNameOf } from './player-texts';
import { PlaystyleTags } from './playstyle-tags';
import { RankLabel, SummonerNameLabel } from './summoner-labels';
import { SummonerStats } from './summoner-stats';
import styles from './summoner-match-card.module.css';

interface Props {
  player: SummonerMatchInfo;
  /** An enemy's card is the mirror image. */
  isEnemy?: boolean;
}

/**
 * memo compares the props by identity, so a player object changed in place would not be drawn
 * anew.
 */
export const SummonerMatchCard = memo(function SummonerMatchCard({ player, isEnemy = false }: Props) {
  const name = shownNameOf(player, { isEnemy, areNamesHidden: useStreamerMode() });
  return (
    <Panel role="cell" className={cx(styles.card, isEnemy && styles.mirrored)}>
      <div className={styles.top}>
        <Loadout player={player} />
        <div className={styles.facts}>
          <div className={styles.nameLine}>
            <SummonerNameLabel name={name} />
            {player.rank && (
              <>
                ∙<RankLabel rank={player.rank} division={player.division} />
              </>
            )}
          </div>
          <SummonerStats player={player} />
        </div>
      </div>
      <div className={styles.bottom}>
        {championNoteOf(player) ?? (
          <PlaystyleTags player={player} participantName={name.riotId ?? name.text} />
        )}
      </div>
    </Panel>
  );
});

/**
 * Both spell icons are drawn even when the spells are missing, with an undefined slug, while the
 * perk pair is left out without perks. If perkIds has no first entry, perkStyle takes its place.
 */
function Loadout({ player }: Props) {
  const { champion, isPickingChampion, spells, perks } = player;
  return (
    <div className={styles.loadout}>
      <ChampionAvatar
        slug={champion?.slug}
        alt={champion?.name}
        imageSize={60}
        className={cx(styles.avatar, !champion && styles.empty, isPickingChampion && styles.picking)}
      />
      <div className={styles.pair}>
        <SummonerSpellIconWithTooltip slug={spells?.[0]} size={24} />
        <SummonerSpellIconWithTooltip slug={spells?.[1]} size={24} />
      </div>
      {perks && (
        <div className={styles.pair}>
          <PerkIconWithTooltip riotId={perks.perkIds?.[0] ?? perks.perkStyle} size={24} />
          <PerkIconWithTooltip riotId={perks.perkSubStyle} size={24} />
        </div>
      )}
    </div>
  );
}

/** Says whose figures stand above it, where they are not the player's own. */
function championNoteOf(player: SummonerMatchInfo): string | null {
  const { summonerStats, championStats, champion, rank } = player;
  // Null hands the space to the playstyle tags. The test on summonerStats and championStats
  // matches the one in SummonerStats, so the note appears only under the champion's row; change
  // the two together. Without a champion there is no name for the sentence.
  if (summonerStats || !championStats || !champion) return null;
  // A player without a rank is given gold, as in "Ash statistics for Gold tier".
  return t('{{championName}} statistics for {{tier}} tier', {
    championName: champion.name,
    tier: formatPlayerRank(rank ?? 'gold'),
  });
}
