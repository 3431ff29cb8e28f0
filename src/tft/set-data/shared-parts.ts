/**
 * Gives a function that rebuilds plain data so that equal parts, also those of its earlier results, are one
 * object. Compositions repeat the same slots and champions over and over, and an object crosses to a page only
 * once however often it occurs. What is frozen is taken as it is.
 */
export function partSharer(): <Data>(data: Data) => Data {
  const partsByContent = new Map<string, object>();
  const numbers = new Map<unknown, number>();

  function numberOf(value: unknown): number {
    const known = numbers.get(value);
    if (known !== undefined) return known;
    numbers.set(value, numbers.size);
    return numbers.size - 1;
  }

  function share(value: unknown): unknown {
    if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return value;
    const copy = (Array.isArray(value) ? [...value] : { ...value }) as Record<string, unknown>;
    let content = Array.isArray(value) ? '[' : '{';
    for (const key of Object.keys(copy)) {
      copy[key] = share(copy[key]);
      content += `${numberOf(key)}:${numberOf(copy[key])},`;
    }
    const known = partsByContent.get(content);
    if (!known) partsByContent.set(content, copy);
    return known ?? copy;
  }

  return (data) => share(data) as typeof data;
}
