import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import { published } from '@corvantile/framework/bridge/published';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import { NO_CONTENT, type Part, type StaticContent } from './assemble-content';

/** All are equal when the first is, and comparing each would take four times as long. */
const OF_CHAMPIONS = new Set<keyof StaticContent>([
  'champions',
  'championsById',
  'championsBySlugDict',
  'connectedChampionsBySlugDict',
  'championAbilityBySlug',
]);

/**
 * The newest of all content that was ever loaded. Every match loads it again, but it changes only with a patch, and
 * each new record is a megabyte that has to cross to the pages.
 */
export class KnownContent {
  #content = NO_CONTENT;
  #record: LcStaticDataRecord | undefined;
  /** Those that were whole at least once. */
  readonly parts = new Set<Part>();

  get content(): StaticContent {
    return this.#content;
  }

  /** The very same object until the content changes. */
  get record(): LcStaticDataRecord {
    return (this.#record ??= published(recordOf(this.#content)));
  }

  /** What is not whole only fills gaps: the last good content is better. */
  learn(part: Part, loaded: Partial<StaticContent>, isWhole: boolean): void {
    if (isWhole) this.parts.add(part);
    const areChampionsKnown = isDeepEqual(loaded.champions, this.#content.champions);
    const news = objectKeys(loaded).filter((name) => {
      if (!isWhole && this.#content[name]) return false;
      return OF_CHAMPIONS.has(name) ? !areChampionsKnown : !isDeepEqual(loaded[name], this.#content[name]);
    });
    if (news.length === 0) return;
    this.#content = { ...this.#content, ...Object.fromEntries(news.map((name) => [name, loaded[name]])) };
    this.#record = undefined;
  }
}

function recordOf({
  gameOverlayCoreItems: _coreItems,
  gameOverlayItemsShowNotifications: _notifyingItems,
  descriptiveTexts: _texts,
  descriptiveTextsPlaceholders: _placeholders,
  ...record
}: StaticContent): LcStaticDataRecord {
  return record;
}
