// The widgets' data, as the main process makes it.

import {
  type AllWidgetData,
  WidgetDataEvent,
  type WidgetDataName,
  type WidgetDataOf,
} from '@corvantile/game-lol/overlay/widget-data';
import { createStore, type Store } from '@corvantile/kit/store/store';
import { getLolOverlayDefaultState as snapshot, getLolOverlayGameBridge as bridge } from './bridge';

/** Null while an input of the record is missing. */
export const askForWidgetData = <Name extends WidgetDataName>(name: Name) =>
  bridge().getWidgetData(name) as Promise<WidgetDataOf<Name> | null>;

/**
 * Holds what a widget shows of a record that comes every second. Let `pick` take no more than that from it: the widget
 * is drawn anew when the result differs. Of a null, the last result stays.
 */
export function widgetDataStore<Name extends WidgetDataName, Shown>(
  name: Name,
  pick: (data: WidgetDataOf<Name>, last: Shown | null) => Shown | null,
): Store<Shown | null> {
  const next = (data: WidgetDataOf<Name> | null | undefined, last: Shown | null) =>
    data ? pick(data, last) : last;
  return createStore<Shown | null>({
    first: () => next((snapshot() as Partial<AllWidgetData>)[name] as WidgetDataOf<Name> | null, null),
    follow({ onBeat, ask, get, set }) {
      onBeat(WidgetDataEvent[name], (data) => set(next(data, get())));
      ask(async () => next(await askForWidgetData(name), get()));
    },
  });
}
