/*
 * Checks how typed and URL forms of a name and tag are split.
 */
import { cases } from '../../cases.fixture';
import { parseUrlRiotId, parseUserRiotId } from './summoner-name.utils';

const id = (gameName: string | null, tagLine: string | null) => ({ gameName, tagLine });
const none = id(null, null);

cases(
  parseUserRiotId,
  [['Name%23EUW'], id('Name', 'EUW')],
  [['a#b#c'], id('a', 'b')],
  [['100% Win#EUW'], id('100% Win', 'EUW')],
  [['Name#'], none],
  [['#EUW'], none],
  [[null], none],
);
// 'EUW' is lost as a third piece; the incomplete escape stays undecoded.
cases(parseUrlRiotId, [['My-Name-EUW'], id('My', 'Name')], [['%E0%A4-EUW'], id('%E0%A4', 'EUW')]);
