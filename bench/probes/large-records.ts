/**
 * Builds large made-up records from index numbers alone, so every run gets the same data. The
 * graph's champions and compositions refer to shared objects, while the static data is a flat
 * list.
 */
const list = <Item>(length: number, make: (index: number) => Item) =>
  Array.from({ length }, (_, index) => make(index));
/**
 * Six characters stand for a word, so `words(20)` is a text of 120 characters.
 */
const words = (count: number) => 'deals magic damage to the target and '.repeat(count).slice(0, count * 6);

const item = (id: number) => ({
  id,
  slug: `item-${id}`,
  name: `Item number ${id}`,
  description: words(20),
  imageUrl: `https://cdn.example/assets/game-items/item-${id}.png`,
  stats: [{ stat: 'armor', value: id / 4 }],
  replacedBy: null,
});

/** About 0.3 MB when each part is written once; as a tree it is many times that. */
export function tftGraph(): object {
  const items = list(400, item);
  // Picks by steps of 7 and wraps at the end: from 400 items, seed 20 begins at 620 % 400 = 220,
  // then takes 227 and 234.
  const pick = <Item>(from: Item[], seed: number, count: number) =>
    list(count, (index) => from[(seed * 31 + index * 7) % from.length]);
  const champions = list(200, (id) => ({
    id,
    name: `Champion ${id}`,
    cost: (id % 5) + 1,
    ability: { name: `Ability ${id}`, description: words(30) },
    recommendedItems: pick(items, id, 6),
  }));
  const compositions = list(260, (id) => ({
    id,
    name: `Composition ${id}`,
    guide: words(30),
    board: pick(champions, id, 8),
    earlyBoard: pick(champions, id + 1, 4),
    carousel: pick(items, id, 4),
  }));
  return { items, champions, compositions };
}

/** 1 MB of JSON. */
export function staticData(): object {
  return { items: list(3300, item) };
}
