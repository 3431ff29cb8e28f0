import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { objectKeys } from '@corvantile/corv-shared/common/utils/object';
import { published } from '@corvantile/framework/bridge/published';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import { NO_CONTENT, type StaticContent } from './assemble-content';

export type Sections = Partial<StaticContent>;

/** All are equal when the first is, and comparing each would take four times as long. */
const OF_CHAMPIONS = new Set<keyof StaticContent>([
  'champions',
  'championsById',
  'championsBySlugDict',
  'connectedChampionsBySlugDict',
  'championAbilityBySlug',
]);

/**
 * The newest of all content that was ever loaded. Every match loads it again, in selections that overlap, but it
 * changes only with a patch, and each new record is a megabyte that has to cross to the pages.
 */
export class KnownContent {
  #content = NO_CONTENT;
  #record = published(recordOf(NO_CONTENT));

  get record(): LcStaticDataRecord {
    return this.#record;
  }

  /** Gives the sections back, with the known objects in place of those that say nothing new. */
  learn(loaded: Sections): Sections {
    const sections = { ...loaded };
    const areChampionsKnown = isDeepEqual(loaded.champions, this.#content.champions);
    for (const name of objectKeys(loaded)) {
      if (OF_CHAMPIONS.has(name) ? areChampionsKnown : isDeepEqual(loaded[name], this.#content[name]))
        Object.assign(sections, { [name]: this.#content[name] });
    }
    this.#content = { ...this.#content, ...sections };
    this.#record = this.publish(this.#content);
    return sections;
  }

  /** The content as a published record: the one that the pages hold already, if that says the same. */
  publish(content: StaticContent): LcStaticDataRecord {
    const record = recordOf(content);
    return holds(this.#record, record) ? this.#record : published(record);
  }
}

/** Whether each of the sections is the very object that the whole has. */
export function holds(whole: Sections, sections: Sections): boolean {
  return objectKeys(sections).every((name) => sections[name] === whole[name]);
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
