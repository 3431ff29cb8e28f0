/** Records as a field of the content store refers to them. */
export function refs<T>(...records: T[]): { flatData: T }[] {
  return records.map((flatData) => ({ flatData }));
}

/** A record of a backend with only the fields that a test is about. */
export function sparse<T>(fields: NoInfer<Partial<T>>): T {
  return fields as T;
}
