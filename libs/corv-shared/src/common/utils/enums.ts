import { isNumber, type Nullable } from '../types/lang';
import { objectKeys } from './object';

/** The union of a table's values: `type Game = EnumValue<typeof Game>`. */
export type EnumValue<Table> = Table[keyof Table];

type StrEnum = Readonly<Record<string, string>>;
// A numeric `enum` also holds its names, for the reverse lookup.
type NumEnum = Readonly<Record<string, string | number>>;
type NumEnumValue<Table> = Extract<EnumValue<Table>, number>;

/** In ascending order. */
// @unused
export function getNumEnumValues<E extends NumEnum>(table: E): NumEnumValue<E>[] {
  return Object.values(table)
    .filter(isNumber)
    .sort((a, b) => a - b) as NumEnumValue<E>[];
}

export function isNumEnumValue<E extends NumEnum>(table: E, value: unknown): value is NumEnumValue<E> {
  return isNumber(value) && Object.values(table).includes(value);
}

// @unused
export function validateNumEnumValue<E extends NumEnum>(
  table: Nullable<E>,
  value: unknown,
): NumEnumValue<E> | null {
  return table && isNumEnumValue(table, value) ? value : null;
}

export function getStrEnumValues<E extends StrEnum>(table: E): EnumValue<E>[] {
  return Object.values(table) as EnumValue<E>[];
}

export function getStrEnumKeys<E extends StrEnum>(table: E): (keyof E & string)[] {
  return objectKeys(table);
}

export function isStrEnumValue<E extends StrEnum>(table: E, value: unknown): value is EnumValue<E> {
  return typeof value === 'string' && Object.values(table).includes(value);
}

export function isStrEnumKey<E extends StrEnum>(table: E, value: unknown): value is keyof E & string {
  return typeof value === 'string' && Object.hasOwn(table, value);
}

export function validateStrEnumValue<E extends StrEnum>(
  table: Nullable<E>,
  value: unknown,
): EnumValue<E> | null {
  return table && isStrEnumValue(table, value) ? value : null;
}

/** The values of a string enum; the names of a numeric one, in the order of their numbers. */
export function getStringsArrayFromEnum(table: NumEnum): string[] {
  const numbered = Object.entries(table).filter((entry): entry is [string, number] => isNumber(entry[1]));
  if (numbered.length === 0) return Object.values(table).map(String);
  return numbered.sort(([, a], [, b]) => a - b).map(([name]) => name);
}

// @unused
export const getListFromEnum = getStringsArrayFromEnum;

/** A table that maps each key of the record to itself. */
// @unused
export function makeKeyEnum<T extends object>(record: T): { readonly [K in keyof T]: K } {
  return Object.fromEntries(Object.keys(record).map((key) => [key, key])) as { [K in keyof T]: K };
}
