import { randomUUID } from 'node:crypto';
import { Emitter } from '@corvantile/framework/emitter';
import { type WebSocket, WebSocketServer } from 'ws';
import type { Site } from '../kit/site';

type FromApp = { topic: string; payload: unknown } | { id: number; result?: unknown; error?: string };

/**
 * The stand-ins' end of the app's control line: from here games are started, keys pressed and pages looked at.
 * It follows the app across restarts. Its events are the app's notices, by topic.
 */
export class Desk extends Emitter<Record<string, [payload: unknown]>> implements Disposable {
  /** Unguessable, since whoever knows it commands the app. */
  readonly url: string;
  readonly #server: WebSocketServer;
  readonly #pending = new Map<number, PromiseWithResolvers<unknown> & { app: WebSocket }>();
  readonly #notices: { topic: string; payload: unknown }[] = [];
  #app: WebSocket | undefined;
  #nextId = 0;

  constructor(site: Site) {
    super();
    const path = `/${randomUUID()}`;
    this.url = site.origin.replace('http', 'ws') + path;
    this.#server = new WebSocketServer({ server: site.server, path });
    this.#server.on('connection', (app) => this.#adopt(app));
  }

  get isConnected(): boolean {
    return this.#app !== undefined;
  }

  async call<Result = void>(command: string, ...args: unknown[]): Promise<Result> {
    if (!this.#app) throw new Error(`no app is connected for ${command}`);
    const call = { ...Promise.withResolvers<unknown>(), app: this.#app };
    const id = this.#nextId++;
    this.#pending.set(id, call);
    this.#app.send(JSON.stringify({ id, command, args }));
    return (await call.promise) as Result;
  }

  /** What the app has told of a topic so far. */
  notices<Payload>(topic: string): Payload[] {
    return this.#notices.filter((notice) => notice.topic === topic).map(({ payload }) => payload as Payload);
  }

  [Symbol.dispose](): void {
    for (const app of this.#server.clients) app.terminate();
    this.#server.close();
  }

  #adopt(app: WebSocket): void {
    this.#app = app;
    app.on('message', (data: Buffer) => this.#receive(JSON.parse(data.toString()) as FromApp));
    app.on('error', () => app.terminate());
    app.on('close', () => {
      if (this.#app === app) this.#app = undefined;
      for (const [id, call] of this.#pending)
        if (call.app === app) this.#receive({ id, error: 'the app has gone' });
    });
  }

  #receive(message: FromApp): void {
    if ('topic' in message) {
      this.#notices.push(message);
      this.emit(message.topic, message.payload);
      return;
    }
    const call = this.#pending.get(message.id);
    this.#pending.delete(message.id);
    if (message.error === undefined) call?.resolve(message.result);
    else call?.reject(new Error(message.error));
  }
}
