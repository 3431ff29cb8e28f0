import { VarintReader } from './varint';

const Kind = { LITERAL: 0, SHORT_COPY: 1 } as const;
/** Up to this, a literal's tag holds its length. A greater value is, less this, the number of bytes that hold it. */
const LONG_LITERAL = 59;

/** Unpacks what LevelDB has packed. Only for bytes whose checksum is right: it looks for no damage. */
export function unpackSnappy(packed: Buffer): Buffer {
  const reader = new VarintReader(packed);
  const content = Buffer.alloc(reader.next());
  let { at } = reader;
  let length = 0;
  const number = (bytes: number) => packed.readUIntLE((at += bytes) - bytes, bytes);
  while (at < packed.length) {
    const tag = number(1);
    const [kind, rest] = [tag & 3, tag >> 2];
    if (kind === Kind.LITERAL) {
      const size = 1 + (rest > LONG_LITERAL ? number(rest - LONG_LITERAL) : rest);
      length += packed.copy(content, length, at, at + size);
      at += size;
    } else {
      const isShort = kind === Kind.SHORT_COPY;
      const end = length + (isShort ? 4 + (rest & 7) : 1 + rest);
      const distance = isShort ? ((rest >> 3) << 8) + number(1) : number(kind === 2 ? 2 : 4);
      // Byte by byte, because a copy may go on into itself.
      for (; length < end; length++) content[length] = content[length - distance]!;
    }
  }
  return content;
}
