/**
 * Keys are plain strings at run time and carry a type for the compiler, so that a wrong payload, value or
 * collaborator fails to build. The marker members below exist in the types only.
 */
export type ServiceKey<Service = unknown> = string & { readonly __service: Service };
export type EventKey<Args extends unknown[] = unknown[]> = string & { readonly __args: Args };
export type SettingKey<Value = unknown> = string & { readonly __value: Value };

type SettingValue<Key> = Key extends SettingKey<infer Value> ? Value : never;

/** The default of every key in a table of settings keys, by the key's member name. */
export type SettingDefaults<Table> = { [Name in keyof Table]: SettingValue<Table[Name]> };

export const service = <Service>(name: string) => name as ServiceKey<Service>;
export const event = <Args extends unknown[] = []>(name: string) => name as EventKey<Args>;
export const setting = <Value>(name: string) => name as SettingKey<Value>;
