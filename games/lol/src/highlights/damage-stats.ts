import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

export interface DamageStats<Entry> {
  apDamage: number;
  adDamage: number;
  trueDamage: number;
  duration: number;
  data: Entry[];
}

type Sparse<T> = { [Key in keyof T]?: Nullable<T[Key]> };

/** A copy without gaps. Statistics without a duration of their own cover the whole video. */
export function processPostGameDamageStats<Entry, Rest extends object>(
  damageStats: Sparse<DamageStats<Entry>> & Rest,
  videoDuration: number,
): Rest & DamageStats<Entry> {
  return {
    ...damageStats,
    apDamage: damageStats.apDamage || 0,
    adDamage: damageStats.adDamage || 0,
    trueDamage: damageStats.trueDamage || 0,
    duration: damageStats.duration || videoDuration,
    data: damageStats.data ?? [],
  };
}
