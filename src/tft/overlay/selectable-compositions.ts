import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SubscriptionScope } from '@corvantile/framework/subscription-scope';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftSummonerMetricsBridge } from '@corvantile/game-tft/match-help/bridges';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import type { TftDataService } from '../set-data/data-service.types';

/** What the player can go for in this match. */
export interface SelectableCompositions {
  slugs: ReadonlySet<string>;
  /** For a player who has chosen none of them. */
  best: string | null;
}

interface Settings {
  setSelectableCompositions(compositions: SelectableCompositions): void;
}

/** Tells the settings which compositions there are: those of the set, and those that have only statistics. */
export class SelectableCompositionsFeed implements Disposable {
  readonly #data: Pick<TftDataService, 'getDynamicData' | 'getGameSet'>;
  readonly #statistics: Pick<TftSummonerMetricsBridge, 'getMetricsData'>;
  readonly #settings: Settings;
  readonly #subscriptions: SubscriptionScope;
  /** A match's statistics come well after its compositions. Until then, those of the last match in the set count. */
  #measured: { gameSet: GameSet | null; slugs: string[] } = { gameSet: null, slugs: [] };

  constructor(
    bus: BaseEventBus,
    data: Pick<TftDataService, 'getDynamicData' | 'getGameSet'>,
    statistics: Pick<TftSummonerMetricsBridge, 'getMetricsData'>,
    settings: Settings,
  ) {
    this.#data = data;
    this.#statistics = statistics;
    this.#settings = settings;
    this.#subscriptions = new SubscriptionScope(bus);
    this.#subscriptions.listen(Event.TFT_DYNAMIC_DATA_CHANGED, () => this.#tell());
    this.#subscriptions.listen(Event.TFT_CURRENT_SUMMONER_SPECIFIC_DATA_CHANGED, () => {
      // The list of statistics leaves out those without a tier.
      const list = this.#statistics.getMetricsData()?.compositionsStats?.filter(({ tier }) => tier) ?? [];
      this.#measured = { gameSet: this.#data.getGameSet(), slugs: list.map(({ slug }) => slug) };
      this.#tell();
    });
  }

  [Symbol.dispose](): void {
    this.#subscriptions.clear();
  }

  #tell(): void {
    const { compositionsDictBySlug, metaCompositions } = this.#data.getDynamicData();
    if (!compositionsDictBySlug) return;
    const measured = this.#measured.gameSet === this.#data.getGameSet() ? this.#measured.slugs : [];
    this.#settings.setSelectableCompositions({
      slugs: new Set([...Object.keys(compositionsDictBySlug), ...measured]),
      best: metaCompositions?.[0]?.slug ?? null,
    });
  }
}
