import type { GraphqlBackends } from '../../backends/graphql-backends';
import { TFT_DATA_SET, type TftDataSet } from '../data-set/data-set';
import { dynamicResolvers } from './dynamic-backend';
import { staticResolvers } from './static-backend';

export interface TftBackends {
  /** What the answers are made from. A benchmark puts `realSizeDataSet()` here. */
  dataSet: TftDataSet;
}

/** TFT's content store and dynamic data. */
export function serveTftBackends(backends: GraphqlBackends, cdnUrl: string): TftBackends {
  const tft: TftBackends = { dataSet: TFT_DATA_SET };
  const data = () => tft.dataSet;
  backends.resolve('tft-static', staticResolvers(data, cdnUrl));
  backends.resolve('tft-dynamic', dynamicResolvers(data, cdnUrl));
  return tft;
}
