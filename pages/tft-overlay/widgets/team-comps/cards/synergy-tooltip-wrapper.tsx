/*
 * Puts a synergy's tooltip around its child, or gives the child back bare. The list of complete
 * bonuses is made first and serves both for that choice and as the tooltip's content.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { formatSynergyColor } from '@corvantile/game-tft/format/colors';
import type { SynergyItem } from '@corvantile/kit/tft/records';
import { SynergyTooltipContent } from '@corvantile/kit/tft/synergy-hexagon';
import { Tooltip, tooltipBoxTransparent, type TooltipProps } from '@corvantile/kit/tooltip/tooltip';

interface Props extends Pick<TooltipProps, 'children'> {
  gameSet: string;
  synergy: Nullable<SynergyItem>;
}

/** A synergy without a description or a complete bonus has no tooltip. */
export function SynergyTooltipWrapper({ gameSet, synergy, children }: Props) {
  // Of three bonuses, one without an effect, two are shown. A missing synergy gives `undefined`
  // here, which the check below treats like an empty list.
  const bonuses = synergy?.bonuses?.filter(
    (bonus) => isDef(bonus?.needed) && isDef(bonus.effect) && formatSynergyColor(bonus.color),
  );
  if (!synergy?.description || !bonuses?.length) return children;
  const { slug, name, description } = synergy;
  return (
    <Tooltip
      className={tooltipBoxTransparent}
      tooltipFn={() => <SynergyTooltipContent {...{ gameSet, slug, name, description, bonuses }} />}
    >
      {children}
    </Tooltip>
  );
}
