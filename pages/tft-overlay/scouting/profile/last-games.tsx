/*
 * Draws a player's last games, or what stands in their place when there are none to draw. The
 * profile view picks one of the two exported components by the length of the history. The section
 * turns the matches into cards in the order it receives them, and the empty state tells loading,
 * unknown and truly empty histories apart.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { getMatchPlacementColor } from '@corvantile/game-tft/format/colors';
import { Picture } from '@corvantile/kit/images/picture';
import { LoadingSpinner } from '@corvantile/kit/marks/loading';
import { tWithElements } from '@corvantile/kit/text/translate-with-elements';
import { tftEmoteImage } from '@corvantile/kit/tft/addresses';
import { HextechAugmentsList } from '@corvantile/kit/tft/augment';
import { TftChampionCard } from '@corvantile/kit/tft/champion-card';
import { SynergiesGrid } from '@corvantile/kit/tft/synergy-hexagon';
import type { FormattedMatch } from '../records/matches';
import styles from './last-games.module.css';

/**
 * Does not check for an empty list, which would leave the heading alone, so the caller has to test
 * the length first.
 */
export function LastGamesSection({
  matches,
  gameSet,
}: {
  matches: readonly FormattedMatch[];
  gameSet: string;
}) {
  return (
    <section>
      <h3 className={styles.title}>{t('Last Games')}</h3>
      {matches.map((match, place) => (
        <MatchPlacementCard key={place} {...match} gameSet={gameSet} />
      ))}
    </section>
  );
}

/**
 * The place is the result of the match and comes from the record. The index of the same name in
 * the list above serves as a key and does not reach this card.
 */
function MatchPlacementCard({
  place,
  synergies,
  champions,
  hextechAugments,
  gameSet,
}: FormattedMatch & { gameSet: string }) {
  return (
    <article className={styles.match}>
      <span className={styles.place} style={{ color: getMatchPlacementColor(place) }}>
        {tWithElements('{{place}} place', { place })}
      </span>
      <SynergiesGrid {...{ synergies, gameSet }} layout="grid" size="H24" />
      <div className={styles.champions}>
        {champions.map((champion, slot) => (
          <TftChampionCard
            key={slot}
            {...{ champion, gameSet }}
            items={champion.carryItems}
            showRecommendedItemsOnIcon={false}
            imageSize={32}
            itemSize={12}
            borderSize="normal"
          />
        ))}
      </div>
      <HextechAugmentsList hexTechAugments={hextechAugments} gameSet={gameSet} />
    </article>
  );
}

/** A history that could not be loaded says nothing about the player. */
export function LastGamesEmptyState({ isLoading, isKnown }: { isLoading: boolean; isKnown: boolean }) {
  // Loading comes first, so the spinner shows whether or not a history is known. After that, an
  // unknown history keeps the picture and the heading but loses the hint, since React draws
  // nothing for false.
  return (
    <div className={styles.empty}>
      {isLoading ? (
        <LoadingSpinner size="H24" />
      ) : (
        <>
          <Picture src={tftEmoteImage('lion')} alt={t('Empty')} isCutOut size={90} className={styles.emote} />
          <h3 className={styles.title}>{t('LAST GAMES')}</h3>
          {isKnown && t('Check out another player with more data to see insights')}
        </>
      )}
    </div>
  );
}
