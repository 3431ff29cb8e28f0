/*
 * Draws the inside of an ability's tooltip: a looping video, the name with its key, a description
 * and rows for range, cost and cooldown. The numbers arrive as texts with one value per rank, and
 * a row is left out when its text is missing or, for the cost, is just 0.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { ConnectedAbility } from '@corvantile/game-lol/rules/champions/abilities';
import { getChampionAbilityLabelAndColor } from '@corvantile/game-lol/rules/champions/skill-keys';
import { abilityVideoSources } from '@corvantile/kit/images/addresses';
import { RichText } from '@corvantile/kit/text/rich-text';
import { type ReactNode, useState } from 'react';
import { abilityStatsOf } from './ability-stats';
import styles from './ability-card.module.css';

/**
 * The captured group makes split keep the numbers, at the odd places of the result: " 9.5/8" gives
 * an empty piece, 9.5, a slash, 8 and an empty piece.
 */
const NUMBER = /\s*(\d+(?:\.\d+)?)\s*/;

export function AbilityTooltipCard({ ability }: { ability: ConnectedAbility }) {
  const { range, cost, cooldown } = abilityStatsOf(ability.stats);
  // An empty first text gives way to the second as well, not only a missing one.
  const description = ability.riotDesc || ability.corvDesc;
  const [color, letter] = getChampionAbilityLabelAndColor(ability.activationKey);
  return (
    <div className={styles.card}>
      <AbilityVideo slug={ability.slug} />
      <div className={styles.text}>
        <div className={styles.title}>
          {ability.name}
          <span className={styles.key} style={{ color }}>
            {letter}
          </span>
        </div>
        {description && <RichText markdownText={description} className={styles.description} />}
        {range && (
          <Stat name={t('Range')}>
            &nbsp;<mark>{range}</mark>
          </Stat>
        )}
        {cost && cost !== '0' && (
          <Stat name={t('Cost')}>
            <HighlightedNumbersText text={cost} />
          </Stat>
        )}
        {cooldown && (
          <Stat name={t('Cooldown')}>
            <HighlightedNumbersText text={cooldown} /> {t('seconds')}
          </Stat>
        )}
      </div>
    </div>
  );
}

function AbilityVideo({ slug }: { slug: string }) {
  // Stays set once the last source, or the video itself, has failed, so the component draws
  // nothing from then on.
  const [hasFailed, setHasFailed] = useState(false);
  if (hasFailed) return null;
  const { webm, mp4, placeholder } = abilityVideoSources(slug);
  return (
    <video
      className={styles.video}
      poster={placeholder}
      autoPlay
      loop
      muted
      // The error of a source arrives here too, and the first one only means that the second is tried.
      onError={({ target }) => setHasFailed(!(target instanceof HTMLSourceElement && target.nextSibling))}
    >
      <source src={webm} type="video/webm" />
      <source src={mp4} type="video/mp4" />
    </video>
  );
}

function Stat({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div>
      <i>{name}:</i>
      {children}
    </div>
  );
}

/** A long row of ranks may break after any of its slashes. */
function HighlightedNumbersText({ text }: { text: string }) {
  // Odd pieces are numbers and follow a plain space, where the line may break. The pieces between
  // them follow a no-break space, so a slash stays with the number before it.
  return ` ${text}`.split(NUMBER).map((piece, index) =>
    index % 2 === 0 ? (
      piece && `\u00A0${piece}`
    ) : (
      <span key={index}>
        {' '}
        <mark>{piece}</mark>
      </span>
    ),
  );
}
