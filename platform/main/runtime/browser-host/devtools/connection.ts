import type { Readable, Writable } from 'node:stream';
import { isolated } from '../isolated';
import { type JsonText, Session, type Transport } from './session';

interface Incoming {
  id?: number;
  method?: string;
  params?: unknown;
  sessionId?: string;
  result?: unknown;
  error?: { message: string };
}

interface PendingCommand {
  session: Session;
  method: string;
  resolve(result: unknown): void;
  reject(error: Error): void;
}

/** The browser refuses ids beyond 32 bits. */
const MAX_ID = 2 ** 31 - 1;

/** The browser's debugging pipe: JSON messages, each ended by a zero byte, for any number of sessions. */
export class Connection implements Transport {
  /** The session of the browser itself. */
  readonly root: Session = new Session(this, '');
  readonly #output: Writable;
  readonly #sessions = new Map([['', this.root]]);
  readonly #pending = new Map<number, PendingCommand>();
  #lastId = 0;
  #unfinished = '';

  constructor(input: Readable, output: Writable) {
    this.#output = output;
    input.setEncoding('utf8');
    input.on('data', (chunk: string) => this.#read(chunk));
    input.on('close', () => this.close());
    input.on('error', () => this.close());
    output.on('error', () => this.close());
  }

  session(id: string): Session {
    let session = this.#sessions.get(id);
    if (!session) this.#sessions.set(id, (session = new Session(this, id)));
    return session;
  }

  close(): void {
    for (const id of this.#sessions.keys()) this.#endSession(id);
  }

  /** A negative id marks a command whose answer nobody reads. The browser drops a command whose id is in use. */
  write(session: Session, method: string, paramsJson: JsonText, id = -this.#nextId()): void {
    if (session.isClosed) return;
    const address = session.id && `,"sessionId":"${session.id}"`;
    const [head, tail] = [`{"id":${id},"method":"${method}","params":`, `${address}}\0`];
    if (typeof paramsJson === 'string') this.#output.write(head + paramsJson + tail);
    else for (const piece of [head, ...paramsJson, tail]) this.#output.write(piece);
  }

  request(session: Session, method: string, params: unknown): Promise<unknown> {
    if (session.isClosed) return Promise.reject(new Error(`${method}: the target has closed`));
    return new Promise((resolve, reject) => {
      const id = this.#nextId();
      this.write(session, JSON.stringify(method).slice(1, -1), JSON.stringify(params ?? {}), id);
      this.#pending.set(id, { session, method, resolve, reject });
    });
  }

  rejectPending(session: Session, why: string): void {
    for (const [id, command] of this.#pending) {
      if (command.session !== session) continue;
      this.#pending.delete(id);
      command.reject(new Error(`${command.method}: ${why}`));
    }
  }

  #nextId(): number {
    return (this.#lastId = (this.#lastId % MAX_ID) + 1);
  }

  #read(chunk: string): void {
    let start = 0;
    for (let end = chunk.indexOf('\0'); end >= 0; end = chunk.indexOf('\0', start)) {
      const text = this.#unfinished + chunk.slice(start, end);
      this.#unfinished = '';
      start = end + 1;
      if (!isNoise(text)) isolated(() => this.#dispatch(JSON.parse(text) as Incoming));
    }
    this.#unfinished += chunk.slice(start);
  }

  #dispatch(message: Incoming): void {
    if (message.id !== undefined) return this.#settle(message.id, message);
    if (message.method === 'Target.detachedFromTarget') {
      this.#endSession((message.params as { sessionId: string }).sessionId);
    }
    this.#sessions.get(message.sessionId ?? '')?.emit(message.method ?? '', message.params);
  }

  #settle(id: number, { result, error }: Incoming): void {
    const command = this.#pending.get(id);
    this.#pending.delete(id);
    if (error) command?.reject(new Error(`${command.method}: ${error.message}`));
    else command?.resolve(result);
  }

  #endSession(id: string): void {
    const session = this.#sessions.get(id);
    if (!session) return;
    this.#sessions.delete(id);
    this.rejectPending(session, 'the target has closed');
    session.end();
  }
}

/**
 * The browser tells much of each request. The host hears only how it progresses and ends, and the request and the
 * answer of a document, which bear the id of its loader.
 */
const UNHEARD_NETWORK_EVENT =
  /^\{"method":"Network\.(?!dataReceived|loading|(?:requestWillBeSent|responseReceived)","params":\{"requestId":"(\w+)","loaderId":"\1")/;

/** Each message to a page is echoed by an unheard answer and a nameless script: not worth parsing. */
function isNoise(text: string): boolean {
  if (text.startsWith('{"id":-') || UNHEARD_NETWORK_EVENT.test(text)) return true;
  return text.startsWith('{"method":"Debugger.scriptParsed"') && text.includes('"url":""');
}
