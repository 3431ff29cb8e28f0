import { crc32 } from 'node:zlib';

/** Oldest first. */
export const PATCHES = ['26.22', '26.23', '26.24'];
export const PATCH = PATCHES.at(-1)!;

/** An invented statistic with one decimal. The same subject always gives the same figure. */
export function figure(subject: string, least: number, most: number): number {
  const share = (Math.imul(crc32(subject), 0x9e3779b1) >>> 0) / 2 ** 32;
  return Math.round((least + share * (most - least)) * 10) / 10;
}

export const count = (subject: string, least: number, most: number) =>
  Math.round(figure(subject, least, most));

export const kdaOf = (subject: string) => ({
  kills: figure(`${subject} kills`, 3, 9),
  deaths: figure(`${subject} deaths`, 3, 7),
  assists: figure(`${subject} assists`, 4, 12),
});

export interface Page {
  top?: number | null;
  skip?: number | null;
}

export function pageOf<Entry>(list: readonly Entry[], { top, skip }: Page = {}): Entry[] {
  return list.slice(skip ?? 0).slice(0, top ?? undefined);
}
