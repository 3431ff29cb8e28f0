import { crc32 } from 'node:zlib';

/** An invented statistic with one decimal. The same subject always gives the same figure. */
export function figure(subject: string, least: number, most: number): number {
  const share = (Math.imul(crc32(subject), 0x9e3779b1) >>> 0) / 2 ** 32;
  return Math.round((least + share * (most - least)) * 10) / 10;
}

export const count = (subject: string, least: number, most: number) =>
  Math.round(figure(subject, least, most));
