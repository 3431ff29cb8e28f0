// The cards that pop up at an ability, an item, a rune or a summoner spell.

import { summonerSpellIcon } from '@corvantile/game-lol/format/game-images';
import { itemImageUrl, perkImageUrl } from '@corvantile/kit/images/addresses';
import { useTimeout } from '@corvantile/kit/store/time';
import { useAsyncLoader } from '@corvantile/kit/store/use-async-loader';
import { EntityTooltipCard } from '@corvantile/kit/text/entity-tooltip-card';
import { Tooltip, tooltipBoxTransparent, type TooltipProps } from '@corvantile/kit/tooltip/tooltip';
import type { ReactNode } from 'react';
import { AbilityTooltipCard } from './ability-card';
import { loadAbility, loadGameItems, loadItem, loadPerk, loadPerks, loadSummonerSpell } from './loaders';
import { useSummonerSpell } from './use-summoner-spell';

type Anchor = Pick<TooltipProps, 'children'>;
type ByRiotId = Anchor & { riotId: string | number };

/** The long lists are fetched ahead of the first hover, once the page has drawn what matters more. */
const WARM_UP_MS = 1000;

/**
 * Abilities are asked for one by one, so there is no list to fetch ahead.
 */
export function AbilityTooltip({ slug, children }: Anchor & { slug: string }) {
  return (
    <CardTooltip id={slug} load={loadAbility} draw={(ability) => <AbilityTooltipCard ability={ability} />}>
      {children}
    </CardTooltip>
  );
}

export function ItemTooltip({ riotId, children }: ByRiotId) {
  // Many icons may do this at once; the loader shares one request among them.
  useTimeout(() => void loadGameItems(), WARM_UP_MS);
  return (
    <CardTooltip
      id={riotId}
      load={loadItem}
      draw={({ name, effectDescription }) => (
        <EntityTooltipCard iconUrl={itemImageUrl(riotId)} name={name} description={effectDescription} />
      )}
    >
      {children}
    </CardTooltip>
  );
}

/**
 * An empty description counts as missing: the long one is tried first, then the short, then the
 * custom one.
 */
export function PerkTooltip({ riotId, children }: ByRiotId) {
  useTimeout(() => void loadPerks(), WARM_UP_MS);
  return (
    <CardTooltip
      id={riotId}
      load={loadPerk}
      draw={(perk) => (
        <EntityTooltipCard
          iconUrl={perkImageUrl(riotId)}
          name={perk.name}
          description={perk.longDescription || perk.shortDescription || perk.customDescription}
        />
      )}
    >
      {children}
    </CardTooltip>
  );
}

/** `slug` may be the spell's number too. */
export function SummonerSpellTooltip({ slug, children }: Anchor & { slug: string }) {
  // A spell the page doesn't know still gets a card, asked for under the name given here.
  const spell = useSummonerSpell(slug);
  // An empty slug leaves the children without a tooltip.
  if (!spell) return children;
  return (
    <CardTooltip
      id={spell.riotId}
      load={loadSummonerSpell}
      draw={({ name, description }) => (
        <EntityTooltipCard iconUrl={summonerSpellIcon(spell.slug)} name={name} description={description} />
      )}
    >
      {children}
    </CardTooltip>
  );
}

/**
 * Ties a loader to its drawing: what load resolves to is what draw receives, less null and
 * undefined.
 */
interface CardProps<Id, Entity> {
  id: Id;
  load(id: Id): Promise<Entity>;
  draw(entity: NonNullable<Entity>): ReactNode;
}

/**
 * The tooltips above share this. The card is built inside tooltipFn, so its loader starts when the
 * card is mounted, not with the anchor.
 */
function CardTooltip<Id extends string | number, Entity>({
  children,
  ...card
}: Anchor & CardProps<Id, Entity>) {
  // The key gives a card with another id a fresh start, so the answer for the former entity is not
  // shown under the new one.
  return (
    <Tooltip className={tooltipBoxTransparent} tooltipFn={() => <LoadedCard key={card.id} {...card} />}>
      {children}
    </Tooltip>
  );
}

/** Nothing is seen until the answer is there, nor if it fails. */
function LoadedCard<Id, Entity>({ id, load, draw }: CardProps<Id, Entity>) {
  const { response } = useAsyncLoader(load, id);
  // An entity that the loader didn't find resolves to nothing too, so its tooltip stays empty.
  return response ? draw(response) : null;
}
