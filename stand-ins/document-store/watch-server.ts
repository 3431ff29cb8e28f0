/*
 * Serves document watches over gRPC and can fail in chosen ways. A plain TCP listener takes each
 * connection and passes it to the gRPC server through a pair of streams in memory, so a fault can
 * strike before gRPC sees the connection or later on its stream. Documents and watches live in
 * memory: a client's request adds a watch, and each write is reported to the watches of that name.
 * A fault lasts until `behave` is called.
 */
import { once } from 'node:events';
import { type AddressInfo, createServer, type Socket } from 'node:net';
import { join } from 'node:path';
import { type Duplex, duplexPair } from 'node:stream';
import {
  Server,
  ServerCredentials,
  type ServerDuplexStream,
  type ServiceDefinition,
  status,
} from '@grpc/grpc-js';
import { loadSync } from '@grpc/proto-loader';
import { type Fault, lateness } from '../kit/site';

interface ListenRequest {
  addTarget?: { targetId: number; documents: { documents: [name: string] } };
  removeTarget?: number;
}

type Stream = ServerDuplexStream<ListenRequest, object>;

/**
 * One stream may carry several watches, told apart by `targetId`.
 */
interface Watch {
  stream: Stream;
  targetId: number;
  name: string;
}

const PROTOCOL = loadSync(join(import.meta.dirname, 'watch.proto'));

/** The document store's gRPC side: documents of whole numbers, and clients that watch them. */
export class WatchServer implements AsyncDisposable {
  /** Accepted or not. */
  connectionAttempts = 0;
  readonly #grpc = new Server();
  readonly #door = createServer((socket) => this.#admit(socket));
  /**
   * Needs `#grpc`, so it must be initialised after it. The gRPC server itself listens on no port.
   */
  readonly #injector = this.#grpc.createConnectionInjector(ServerCredentials.createInsecure());
  /** With what lies between each and the gRPC server, so that it can fall silent. */
  readonly #sockets = new Map<Socket, Duplex>();
  readonly #documents = new Map<string, object>();
  #watches: Watch[] = [];
  #fault: Fault | 'silence' | undefined;
  #isQuotaUsedUp = false;
  #version = 0;

  private constructor(private readonly isSignedIn: (authorization: string) => boolean) {
    const service = PROTOCOL['google.firestore.v1.Firestore'] as ServiceDefinition;
    this.#grpc.addService(service, { Listen: (stream: Stream) => this.#serve(stream) });
  }

  static async start(isSignedIn: (authorization: string) => boolean): Promise<WatchServer> {
    const server = new WatchServer(isSignedIn);
    // Port 0 lets the system choose, so `origin` is valid only after this wait.
    await once(server.#door.listen(0, '127.0.0.1'), 'listening');
    return server;
  }

  get origin(): string {
    return `http://127.0.0.1:${(this.#door.address() as AddressInfo).port}`;
  }

  get watchCount(): number {
    return this.#watches.length;
  }

  /** `name` is the document's whole path, from `projects/` on. */
  write(name: string, values: Record<string, number>): void {
    const fields = Object.entries(values).map(([field, integerValue]) => [field, { integerValue }]);
    const time = this.#nextTime();
    // Stored before the loop, because `#report` reads the document from the map.
    this.#documents.set(name, {
      name,
      fields: Object.fromEntries(fields),
      createTime: time,
      updateTime: time,
    });
    for (const watch of this.#watches) if (watch.name === name) this.#report(watch);
  }

  /** Cuts the running watches, so that their clients meet the fault when they come back. */
  misbehave(fault: Fault | 'silence'): void {
    // Set before the sockets are cut, or a quick client could come back to a healthy server.
    this.#fault = fault;
    for (const socket of this.#sockets.keys()) socket.destroy();
  }

  /** Ends each watch with an error, and new ones too. */
  useUpQuota(): void {
    this.#isQuotaUsedUp = true;
    for (const watch of this.#watches) this.#refuse(watch);
    this.#watches = [];
  }

  /**
   * Brings no watch back: clients have to connect or add their targets again.
   */
  behave(): void {
    this.#fault = undefined;
    this.#isQuotaUsedUp = false;
  }

  /** The running connections are lost without a word, as by a sleep or a router's reconnect. New ones work. */
  freeze(): void {
    // Both directions are cut while the socket stays open, so the client sees no end. `resume`
    // keeps reading and discards what still arrives.
    for (const [socket, line] of this.#sockets) {
      line.unpipe(socket);
      socket.unpipe(line).resume();
    }
    // Later writes then go to new watches only, and `watchCount` leaves out the lost ones.
    this.#watches = [];
  }

  async [Symbol.asyncDispose](): Promise<void> {
    // Cuts the open sockets, since the listener finishes closing only when its connections have
    // ended; any that still slips in is reset.
    this.misbehave('hang-up');
    this.#grpc.forceShutdown();
    await this.#door[Symbol.asyncDispose]();
  }

  #admit(socket: Socket): void {
    this.connectionAttempts++;
    const [line, server] = duplexPair();
    // Registered before the faults are looked at, so that a silent connection can be cut later as
    // well.
    this.#sockets.set(socket, line);
    // Without an `error` listener a reset by the client would bring the process down.
    socket
      .on('error', () => {})
      .on('close', () => {
        this.#sockets.delete(socket);
        server.destroy();
      });
    if (this.#fault === 'hang-up') return void socket.resetAndDestroy();
    // Reads on and discards, so that the client's closing is still noticed.
    if (this.#fault === 'silence') return void socket.resume();
    if (this.#fault === 'garbage') return void socket.resume().end('<html>{"not json');
    socket.pipe(line).pipe(socket);
    this.#injector.injectConnection(server);
  }

  #serve(stream: Stream): void {
    const fault = this.#fault === 'silence' ? undefined : this.#fault;
    const isRefusing = fault === 'refuse' || (typeof fault === 'object' && 'status' in fault);
    // A missing header becomes an empty string and is checked like any other.
    if (isRefusing || !this.isSignedIn(String(stream.metadata.get('authorization')))) {
      return void stream.emit('error', { code: isRefusing ? status.UNAVAILABLE : status.UNAUTHENTICATED });
    }
    // The stream stays open, but nobody listens to its requests.
    if (fault === 'stall') return;
    // One promise for the whole stream: the delay passes once, and requests keep their order.
    const inTime = lateness(fault);
    stream.on('data', (request: ListenRequest) => void inTime.then(() => this.#take(stream, request)));
    stream.on('end', () => stream.end());
    stream.on('cancelled', () => this.#drop((watch) => watch.stream === stream));
  }

  #take(stream: Stream, { addTarget, removeTarget }: ListenRequest): void {
    // The client may have left during the delay.
    if (stream.cancelled) return;
    if (addTarget) {
      const watch = { stream, targetId: addTarget.targetId, name: addTarget.documents.documents[0] };
      if (this.#isQuotaUsedUp) return this.#refuse(watch);
      this.#watches.push(watch);
      // The target is confirmed before its contents are sent.
      stream.write({ targetChange: { type: 'ADD', targetIds: [watch.targetId] } });
      this.#report(watch);
    } else {
      // Target numbers are unique only within a stream, so both must match.
      this.#drop((watch) => watch.stream === stream && watch.targetId === removeTarget);
      stream.write({ targetChange: { type: 'REMOVE', targetIds: [removeTarget] } });
    }
  }

  /**
   * Ends only this target; the stream stays open for others.
   */
  #refuse({ stream, targetId }: Watch): void {
    const cause = { code: status.RESOURCE_EXHAUSTED, message: 'Quota exceeded.' };
    stream.write({ targetChange: { type: 'REMOVE', targetIds: [targetId], cause } });
  }

  #drop(isGone: (watch: Watch) => boolean): void {
    this.#watches = this.#watches.filter((watch) => !isGone(watch));
  }

  /** A client shows a change only once a later message has declared the whole stream consistent. */
  #report({ stream, targetId, name }: Watch): void {
    const document = this.#documents.get(name);
    // `readTime` comes first because it raises `#version`, which the token then holds.
    const moment = { readTime: this.#nextTime(), resumeToken: Buffer.from(String(this.#version)) };
    // For a name never written, the client learns only that its view is current.
    if (document) stream.write({ documentChange: { document, targetIds: [targetId] } });
    stream.write({ targetChange: { type: 'CURRENT', targetIds: [targetId], ...moment } });
    // Names no target and so speaks for the whole stream.
    stream.write({ targetChange: { type: 'NO_CHANGE', ...moment } });
  }

  /** Clients order versions by their time, so no two may be equal. */
  #nextTime() {
    // Follows the clock in milliseconds but always rises: a second call at 5000 gives 5001, which
    // is 5 seconds and 1000000 nanos.
    this.#version = Math.max(this.#version + 1, Date.now());
    return { seconds: Math.floor(this.#version / 1000), nanos: (this.#version % 1000) * 1e6 };
  }
}
