import type { Build } from '../data-set/builds';
import { type Item, itemById } from '../data-set/items';

const SLOTS = 6;

export interface Inventory {
  /** In the order of their slots, the trinket among them. */
  items: Item[];
  spent: number;
}

/** The inventory after each purchase of a player who follows the build, components first. */
export function purchasesOf({ items: blocks }: Build): Inventory[] {
  const { Starter = [], Early = [], Core = [], FullBuild = [] } = blocks;
  const steps: Inventory[] = [{ items: [], spent: 0 }];
  let items: Item[] = [];
  let spent = 0;

  /** The `promised` components belong to something further up the recipe. */
  function buy(item: Item, promised: Item[] = []): void {
    const parts: Item[] = [];
    for (const part of item.buildsFrom.map(itemById)) {
      const taken = [...promised, ...parts];
      if (countOf(part, items) <= countOf(part, taken)) buy(part, taken);
      parts.push(part);
    }
    for (const part of parts) items = items.toSpliced(items.lastIndexOf(part), 1);
    items = [...items, item];
    spent += item.combineCost;
    if (isOverfull(items)) items = items.filter(({ type }) => type !== 'starter');
    // Without room for the components, a player saves up for the whole.
    if (!isOverfull(items)) steps.push({ items, spent });
  }

  for (const id of [...Starter, ...Early, ...Core, ...FullBuild]) buy(itemById(id));
  return steps;
}

/** The trinket is free and has a slot of its own. */
export function isTrinket({ cost }: Item): boolean {
  return cost === 0;
}

function isOverfull(items: Item[]): boolean {
  return items.filter((item) => !isTrinket(item)).length > SLOTS;
}

function countOf(item: Item, items: Item[]): number {
  return items.filter((one) => one === item).length;
}
