import { isDef, type Nullable } from '../../types/lang';
import { getFirstException, type ReportEvent } from './event';

export const DEFAULT_PROD_SAMPLE_RATE = 0.1;
export const ELECTRON_PROD_SAMPLE_RATE = 0.2;

const CHUNK_LOAD_ERROR = /ChunkLoadError|Loading chunk \d+ failed|Loading CSS chunk/i;
const CHUNK_LOAD_ERRORS_KEPT = 0.01;
const SCRIPT_ERRORS_KEPT = 0.05;

/** False for most events of the two kinds that come in floods and matter only as a trend. */
export function applyBucketedSampling(event: ReportEvent, message: string): boolean {
  if (CHUNK_LOAD_ERROR.test(message)) return Math.random() < CHUNK_LOAD_ERRORS_KEPT;
  const isBareScriptError = getFirstException(event)?.type === 'Error' && message === 'Script error.';
  return !isBareScriptError || Math.random() < SCRIPT_ERRORS_KEPT;
}

export interface SampleRateOptions {
  /** Counts when it is a number from 0 to 1, or the text of one. */
  override?: Nullable<string | number>;
  isProd: boolean;
  prodRate?: number;
}

export function resolveSampleRate({
  override,
  isProd,
  prodRate = DEFAULT_PROD_SAMPLE_RATE,
}: SampleRateOptions): number {
  const rate = isDef(override) && override !== '' ? Number(override) : NaN;
  if (rate >= 0 && rate <= 1) return rate;
  return isProd ? prodRate : 1;
}
