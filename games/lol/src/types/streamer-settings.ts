/** Whose names the overlay keeps off a stream. */
export interface LolStreamerSettings {
  hideMyName: boolean;
  hidePlayerNames: boolean;
}

// @unused
export const DEFAULT_LOL_STREAMER_SETTINGS: Readonly<LolStreamerSettings> = {
  hideMyName: false,
  hidePlayerNames: false,
};

const PAYLOAD_KEYS = ['hide_my_name', 'hide_my_info', 'hide_player_names'] as const;

/** The game client's streamer mode, as the game events report it. */
export type RiotStreamerSettingsPayload = Partial<Record<(typeof PAYLOAD_KEYS)[number], boolean>>;

export function isRiotStreamerSettingsPayload(value: unknown): value is RiotStreamerSettingsPayload {
  if (typeof value !== 'object' || value === null) return false;
  return PAYLOAD_KEYS.every((key) => !(key in value) || typeof Reflect.get(value, key) === 'boolean');
}
