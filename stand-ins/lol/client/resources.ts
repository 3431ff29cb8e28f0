import { Emitter } from '@corvantile/framework/emitter';

/** In the order in which the real client writes the members. */
export interface ResourceChange {
  data: unknown;
  eventType: 'Create' | 'Update' | 'Delete';
  uri: string;
}

/** All that the client knows, by path: a GET answers from here, and every change goes out on the socket. */
export class Resources extends Emitter<{ change: [ResourceChange] }> {
  readonly #byUri = new Map<string, unknown>();

  get<Data>(uri: string): Data | undefined {
    return this.#byUri.get(uri) as Data | undefined;
  }

  /** Announced even when nothing changed: the real client repeats itself too. */
  set(uri: string, data: unknown): void {
    const eventType = this.#byUri.has(uri) ? 'Update' : 'Create';
    this.#byUri.set(uri, data);
    this.emit('change', { data, eventType, uri });
  }

  delete(uri: string): void {
    if (this.#byUri.delete(uri)) this.emit('change', { data: null, eventType: 'Delete', uri });
  }
}
