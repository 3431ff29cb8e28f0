import { WidgetErrorBoundary } from '@corvantile/kit/page/widget-error-boundary';
import { ScaledRoot } from '../frame/scaled-root';
import { ShopHighlightedChampionsWidget } from '../widgets/shop-highlights/shop-highlights-widget';

/** The window of the shop's plaques. It sees the pointer move, and leaves every click to the game. */
export function TftHighlightsWindow() {
  return (
    <ScaledRoot>
      <WidgetErrorBoundary>
        <ShopHighlightedChampionsWidget />
      </WidgetErrorBoundary>
    </ScaledRoot>
  );
}
