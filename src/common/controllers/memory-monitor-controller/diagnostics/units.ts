/**
 * Binary units, with 1 MB as 2 ** 20 bytes, and conversions to whole numbers: 1536 KB become 2 MB.
 */
export const MB = 2 ** 20;
export const GB = 2 ** 30;

export const bytesToMB = (bytes: number): number => Math.round(bytes / MB);
export const kbToMB = (kb: number): number => Math.round(kb / 1024);
export const wholeSeconds = (ms: number): number => Math.round(ms / 1000);
export const wholeMinutes = (ms: number): number => Math.round(ms / 60_000);
