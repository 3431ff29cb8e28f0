import { generateKeyPairSync, type KeyObject, randomBytes, sign, X509Certificate } from 'node:crypto';

/** What a TLS server needs, both as PEM. */
export interface ServerIdentity {
  cert: string;
  key: string;
}

interface Party {
  name: string;
  publicKey: KeyObject;
  privateKey: KeyObject;
}

const DAY_MS = 24 * 60 * 60 * 1000;

/** A root certificate made on the spot. Its key never leaves memory, so it vouches for this run alone. */
export class CertificateRoot {
  /** PEM. */
  readonly certificate: string;
  readonly #party: Party;

  constructor(name: string) {
    this.#party = newParty(name);
    this.certificate = certify(this.#party, this.#party, 365);
  }

  /** With a negative number of days, the certificate has lapsed. */
  issue(name: string, { daysLeft = 365 } = {}): ServerIdentity {
    const party = newParty(name);
    const key = party.privateKey.export({ type: 'pkcs8', format: 'pem' }).toString();
    return { cert: certify(party, this.#party, daysLeft), key };
  }
}

function newParty(name: string): Party {
  return { name, ...generateKeyPairSync('ec', { namedCurve: 'P-256' }) };
}

// Node reads certificates but cannot write them. This is X.509 version 1 (RFC 5280), which has no extensions.

const Tag = { Integer: 2, BitString: 3, ObjectId: 6, Utf8String: 12, UtcTime: 23, Sequence: 0x30, Set: 0x31 };
const COMMON_NAME = der(Tag.ObjectId, Buffer.from('550403', 'hex'));
const ECDSA_WITH_SHA256 = der(Tag.Sequence, der(Tag.ObjectId, Buffer.from('2a8648ce3d040302', 'hex')));

function certify(subject: Party, issuer: Party, daysLeft: number): string {
  const lapsesAt = Date.now() + daysLeft * DAY_MS;
  const statement = der(
    Tag.Sequence,
    der(Tag.Integer, Buffer.of(1), randomBytes(8)),
    ECDSA_WITH_SHA256,
    distinguishedName(issuer),
    der(Tag.Sequence, utcTime(Math.min(Date.now(), lapsesAt) - DAY_MS), utcTime(lapsesAt)),
    distinguishedName(subject),
    subject.publicKey.export({ type: 'spki', format: 'der' }),
  );
  const signature = der(Tag.BitString, Buffer.of(0), sign('sha256', statement, issuer.privateKey));
  return new X509Certificate(der(Tag.Sequence, statement, ECDSA_WITH_SHA256, signature)).toString();
}

function distinguishedName({ name }: Party): Buffer {
  return der(
    Tag.Sequence,
    der(Tag.Set, der(Tag.Sequence, COMMON_NAME, der(Tag.Utf8String, Buffer.from(name)))),
  );
}

function utcTime(ms: number): Buffer {
  return der(Tag.UtcTime, Buffer.from(`${new Date(ms).toISOString().replace(/\D/g, '').slice(2, 14)}Z`));
}

/** One value: its tag, its length, its content. */
function der(tag: number, ...parts: Buffer[]): Buffer {
  const content = Buffer.concat(parts);
  const { length } = content;
  const lengthBytes =
    length < 0x80 ? [length] : length < 0x100 ? [0x81, length] : [0x82, length >> 8, length & 0xff];
  return Buffer.concat([Buffer.of(tag, ...lengthBytes), content]);
}
