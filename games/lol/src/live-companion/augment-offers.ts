import type { MarkedMayhemAugment } from '../rules/mayhem-augments';

export interface ArenaAugmentPickRate {
  /** Arena offers its prismatic items on the same screen as its augments. */
  isPrismaticItem: boolean;
  riotId: number;
  name: string;
  /** In percent. */
  pickRate: number;
}

/** The three cards of an offer, from the left. One that isn't known is absent; at least one is there. */
export interface ArenaAugmentsPickRatesEvent {
  augment1?: ArenaAugmentPickRate;
  augment2?: ArenaAugmentPickRate;
  augment3?: ArenaAugmentPickRate;
}

/** The three cards of an offer, from the left. One that isn't known is null; at least one is not. */
export interface MayhemAugmentsTiersEvent {
  augment1?: MarkedMayhemAugment | null;
  augment2?: MarkedMayhemAugment | null;
  augment3?: MarkedMayhemAugment | null;
}
