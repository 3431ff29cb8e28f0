/*
 * Puts four recorders in place of the global analytics client while the callback runs. They share
 * one array, which keeps the order across methods, and leave out arguments that are not defined.
 */
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { onTestFinished, vi } from 'vitest';

export type Call = [operation: string, ...args: unknown[]];

/** What reaches the analytics client, in order. */
export function callsOf(send: () => void): Call[] {
  const calls: Call[] = [];
  const record =
    (operation: string) =>
    (...args: unknown[]) =>
      calls.push([operation, ...args.filter(isDef)]);
  vi.stubGlobal('__MIXPANEL__', {
    trackEvent: record('event'),
    superPropsSet: record('super'),
    superPropsUnset: record('unset'),
    peoplePropSet: record('people'),
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  send();
  return calls;
}
