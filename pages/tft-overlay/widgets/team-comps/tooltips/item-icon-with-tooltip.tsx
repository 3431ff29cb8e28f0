/*
 * Wraps an item's icon in a tooltip whose content the caller supplies, so the icon needs no
 * knowledge of sets, indexes or compositions.
 */
import { TftItemIcon, type TftItemIconProps } from '@corvantile/kit/tft/item-icon';
import type { ItemRef } from '@corvantile/kit/tft/records';
import { Tooltip, tooltipBoxTransparent } from '@corvantile/kit/tooltip/tooltip';
import type { ReactNode } from 'react';

interface Props extends Pick<TftItemIconProps, 'gameSet' | 'size' | 'className'> {
  item: ItemRef;
  /** Without it the icon stands alone. */
  renderTooltip?: (item: ItemRef) => ReactNode;
}

/**
 * The item gives `slug` and `name`; the remaining props go to the icon unchanged.
 */
export function ItemIconWithTooltip({ item, renderTooltip, ...icon }: Props) {
  return (
    <Tooltip placement="bottom" className={tooltipBoxTransparent} tooltipFn={() => renderTooltip?.(item)}>
      <TftItemIcon slug={item.slug} name={item.name} {...icon} />
    </Tooltip>
  );
}
