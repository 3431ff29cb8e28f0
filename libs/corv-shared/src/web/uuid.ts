const VERSIONED = '[0-9a-fA-F]{8}-[0-9a-fA-F]{4}-[1-8][0-9a-fA-F]{3}-[89abAB][0-9a-fA-F]{3}-[0-9a-fA-F]{12}';
const NIL = '00000000-0000-0000-0000-000000000000';
const MAX = 'ffffffff-ffff-ffff-ffff-ffffffffffff';

/** Without anchors or groups, so that it can restrict a route parameter. */
export const uuidRegexString = [VERSIONED, NIL, MAX].join('|');

const UUID = new RegExp(`^(?:${uuidRegexString})$`, 'i');

export function isValidUUID(text: string): boolean {
  return UUID.test(text);
}
