import { setImmediate } from 'node:timers/promises';
import { isPublished } from '@corvantile/framework/bridge/published';
import type { HostMessage } from '@corvantile/platform-page/host-protocol';
import { encode } from '@corvantile/platform-page/wire-codec';

/** A message in the form in which any number of pages can be sent it. */
export interface Parcel {
  /** A long one is held in UTF-8, or each page's copy would have to be converted anew. */
  readonly json: string | Buffer;
  /** The published records that it names by number. A page must hold them before it can read it. */
  readonly needs: readonly object[];
}

const LONG_JSON = 64_000;
/** In characters of text. Records normally go when the main process drops them; this bounds the wait for that. */
const KEPT_LIMIT = 16_000_000;
/** What a page pays for any record, however small. */
const KEPT_OVERHEAD = 2000;

const keepMessages = new WeakMap<object, { id: number; parcel: Parcel }>();
let lastId = 0;

export function toParcel(message: HostMessage): Parcel {
  return wrap(write(message));
}

/** Makes a published record's parcel ahead of its first use, each of the two steps in a turn of its own. */
export async function prepareRecord(record: object): Promise<void> {
  await setImmediate();
  if (keepMessages.has(record)) return;
  const id = ++lastId;
  const written = write(['keep', id, record]);
  await setImmediate();
  // A page that was sent it meanwhile knows it by another number.
  if (!keepMessages.has(record)) keepMessages.set(record, { id, parcel: wrap(written) });
  await setImmediate();
}

function write(message: HostMessage): { text: string; needs: object[] } {
  const needs = new Set<object>();
  const carried = message[0] === 'keep' ? message[2] : undefined;
  const text = encode(message, (part) => {
    if (part === carried || !isPublished(part)) return undefined;
    needs.add(part);
    return keepMessageOf(part).id;
  });
  return { text, needs: [...needs] };
}

function wrap({ text, needs }: ReturnType<typeof write>): Parcel {
  const json = JSON.stringify(text);
  return { json: json.length < LONG_JSON ? json : Buffer.from(json), needs };
}

function keepMessageOf(record: object): { id: number; parcel: Parcel } {
  let message = keepMessages.get(record);
  if (!message) {
    const id = ++lastId;
    message = { id, parcel: toParcel(['keep', id, record]) };
    keepMessages.set(record, message);
  }
  return message;
}

/** Sends parcels to one document, and knows which published records that holds. */
export class ParcelSender {
  /** By the record's number, the one used longest ago first. */
  readonly #keptSizes = new Map<number, number>();
  readonly #collected = new FinalizationRegistry<number>((id) => this.#forget(id));
  readonly #post: (json: Parcel['json']) => void;
  #keptTotal = 0;

  constructor(post: (json: Parcel['json']) => void) {
    this.#post = post;
  }

  send(parcel: Parcel): void {
    this.#sendWithNeeds(parcel);
    for (const id of this.#keptSizes.keys()) {
      if (this.#keptTotal <= KEPT_LIMIT) break;
      this.#forget(id);
    }
  }

  #sendWithNeeds({ json, needs }: Parcel): void {
    for (const record of needs) {
      const { id, parcel } = keepMessageOf(record);
      const size = parcel.json.length + KEPT_OVERHEAD;
      if (!this.#keptSizes.delete(id)) {
        this.#sendWithNeeds(parcel);
        this.#keptTotal += size;
        this.#collected.register(record, id);
      }
      this.#keptSizes.set(id, size);
    }
    this.#post(json);
  }

  #forget(id: number): void {
    const size = this.#keptSizes.get(id);
    if (size === undefined) return;
    this.#keptSizes.delete(id);
    this.#keptTotal -= size;
    this.#post(toParcel(['forget', id]).json);
  }
}
