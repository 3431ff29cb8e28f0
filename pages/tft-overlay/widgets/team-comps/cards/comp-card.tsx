// What a card shows of a composition: its name, its synergies and its team.

import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import {
  type DifficultyItem,
  getDifficultyByString,
} from '@corvantile/game-tft/rules/compositions/difficulty';
import type { CompChampion } from '@corvantile/game-tft/rules/compositions/formation';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { genSynergyColor } from '@corvantile/game-tft/rules/synergies';
import { MaxChampionsOnMap } from '@corvantile/game-tft/types/game-set';
import { Badge } from '@corvantile/kit/marks/badge';
import { TierBadge } from '@corvantile/kit/tft/tier-badge';
import { cx } from '@corvantile/kit/theme/cx';
import { Tooltip } from '@corvantile/kit/tooltip/tooltip';
import { TooltipContent } from '@corvantile/kit/tooltip/tooltip-content';
import { type CompositionMetrics, toCardSynergy } from '../../../compositions/stats';
import { CompChampionsRow } from '../../../entities/comp-champions-row';
import { CompMetrics } from './comp-metrics';
import type { CompTooltips } from './comp-tooltips';
import { CompSynergiesRow } from './synergy-chips';
import styles from './comp-card.module.css';

/**
 * Counted from the start of the list, before synergies without a colour are dropped. Of eight
 * synergies whose second has no colour, the first six are taken and five are shown; the seventh
 * does not move up.
 */
const MAX_SYNERGIES = 6;

/**
 * Both renderers are optional, so a card can be drawn without tooltips.
 */
interface CardProps extends CompTooltips {
  gameSet: string;
}

/**
 * The card of a written composition. It draws only the content; the clickable row around it comes
 * from `SelectableCompRow`. Whatever is left in `tooltips` goes on to `Team` unchanged.
 */
export function CompCard({ gameSet, comp, ...tooltips }: CardProps & { comp: TeamComposition }) {
  const { name, tier, difficulty, playstyle, compSynergies, compChampions } = comp;
  // Without champions there is no card at all, not even the name and the synergies.
  if (compChampions.length === 0) return null;
  const activeSynergies = compSynergies
    .slice(0, MAX_SYNERGIES)
    .filter(({ count, synergies }) => genSynergyColor(count, synergies.bonuses));
  // The play style needs both its label and its description, because the tag shows the one and its
  // tooltip the other. The team is cut to `MaxChampionsOnMap`.
  return (
    <div className={styles.body}>
      <div className={styles.header}>
        <CompCardTitle title={name} tier={tier} />
        <DifficultyTag {...difficulty} />
        {playstyle?.label && playstyle.description && (
          <PlayStyleTag title={playstyle.label} description={playstyle.description} />
        )}
        <CompSynergiesRow gameSet={gameSet} entries={activeSynergies.map(toCardSynergy)} />
      </div>
      <Team gameSet={gameSet} champions={compChampions.slice(0, MaxChampionsOnMap)} {...tooltips} />
    </div>
  );
}

/**
 * The counterpart for a statistics record. Its synergies already have the form that the chips
 * take, so they are neither cut nor converted, and the set comes from the record and not from the
 * caller. The fragment makes the body and the metrics direct children of whatever holds the card.
 */
export function CompStatsCardBody({ record, ...tooltips }: CompTooltips & { record: CompositionMetrics }) {
  const { gameSet, name, tier, synergies, champions, averagePlace, winRate, pickRate, top4 } = record;
  return (
    <>
      <div className={styles.body}>
        <div className={cx(styles.header, styles.capitalized)}>
          <CompCardTitle title={name} tier={tier} />
          {synergies && <CompSynergiesRow gameSet={gameSet} entries={synergies} />}
        </div>
        <Team gameSet={gameSet} champions={champions} className={styles.wholeTeam} {...tooltips} />
      </div>
      <CompMetrics {...{ averagePlace, winRate, pickRate, top4 }} />
    </>
  );
}

/**
 * Shared by both cards. The champion renderer is taken out because the row expects it as
 * `renderTooltip`; the item renderer stays in `row` and is passed under its own name. The caller's
 * class is added to the team's own and does not replace it.
 */
function Team({
  renderChampionTooltip,
  className,
  ...row
}: CardProps & { champions: readonly CompChampion[]; className?: string }) {
  return (
    <CompChampionsRow
      {...row}
      imageSize={48}
      renderTooltip={renderChampionTooltip}
      className={cx(styles.team, className)}
    />
  );
}

/**
 * The badge is left out for a missing or empty tier, and the title then stands alone.
 */
function CompCardTitle({ title, tier }: { title: string; tier: Nullable<string> }) {
  return (
    <>
      {tier && <TierBadge letter={tier} size={24} className={styles.tier} />}
      <h3 className={styles.name}>{title}</h3>
    </>
  );
}

/**
 * Draws nothing without a name or for a slug that `getDifficultyByString` does not recognise.
 */
function DifficultyTag({ slug, name, color }: DifficultyItem) {
  if (!name || !getDifficultyByString(slug)) return null;
  // The colour is set on the outer element so that `currentcolor` in the badge's background can
  // pick it up. The background is thus a 25% tint of the difficulty's own colour.
  return (
    <span className={styles.tagPlace} style={{ color }}>
      <Badge
        type="custom"
        value={t(name)}
        bg="color-mix(in srgb, currentcolor 25%, transparent)"
        className={styles.tag}
      />
    </span>
  );
}

/**
 * Both texts go through `t`, the description only when the tooltip's content is built.
 */
function PlayStyleTag({ title, description }: { title: string; description: string }) {
  return (
    <Tooltip tooltipFn={() => <TooltipContent className={styles.help}>{t(description)}</TooltipContent>}>
      <span className={cx(styles.tagPlace, styles.playStyle)}>
        <Badge type="custom" value={t(title)} bg="var(--gray-700)" className={styles.tag} />
      </span>
    </Tooltip>
  );
}
