import { writeVarUint } from "lib0/encoding";
import { decodeStateVector, decodeUpdate, type ID, Item, UpdateEncoderV1 } from "yjs";

type Struct = ReturnType<typeof decodeUpdate>["structs"][number];

/** A document takes in so many blocks, words and attributes in a few milliseconds, */
const MOST_TOGETHER = 500;
/** and lets go of so many letters, each of which may have been a block. */
const MOST_DELETED = 500;

/**
 * Cuts a long edit, or a document's whole state, into edits that each need only what came before them.
 *
 * @param known The state of the document that takes them in.
 */
export function editInPieces(edit: Uint8Array, known?: Uint8Array): Uint8Array[] {
  const { structs, ds } = decodeUpdate(edit);
  const ordered = inOrder(structs);
  const pieces: Uint8Array[] = [];
  for (let start = 0; start < ordered.length; start += MOST_TOGETHER) {
    pieces.push(writeEdit(byClient(ordered.slice(start, start + MOST_TOGETHER)), new Map()));
  }
  const ends = known ? decodeStateVector(known) : new Map<number, number>();
  for (const { id, length } of structs) {
    ends.set(id.client, Math.max(ends.get(id.client) ?? 0, id.clock + length));
  }
  return [...pieces, ...deletionInPieces(ds, ends)];
}

type Deleted = ReturnType<typeof decodeUpdate>["ds"];
type Stretch = NonNullable<ReturnType<Deleted["clients"]["get"]>>[number];

/** @param ends Of what each client has written. An edit may delete any number of letters that nobody wrote. */
function deletionInPieces({ clients }: Deleted, ends: ReadonlyMap<number, number>): Uint8Array[] {
  const pieces: Uint8Array[] = [];
  let together = new Map<number, Stretch[]>();
  let letters = 0;
  const finishPiece = () => {
    if (letters > 0) pieces.push(writeEdit(new Map(), together));
    [together, letters] = [new Map(), 0];
  };
  for (const [client, stretches] of clients) {
    for (const { clock, len: wanted } of stretches) {
      const len = Math.min(wanted, (ends.get(client) ?? 0) - clock);
      for (let done = 0; done < len; ) {
        const most = Math.min(len - done, MOST_DELETED - letters);
        together.set(client, [...(together.get(client) ?? []), { clock: clock + done, len: most }]);
        done += most;
        letters += most;
        if (letters === MOST_DELETED) finishPiece();
      }
    }
  }
  finishPiece();
  return pieces;
}

/** What one client has written, and how much of it has its place. */
interface Writer {
  readonly own: readonly Struct[];
  next: number;
}

/** Each behind what it stands in and beside. Clocks count what one client has written, not all together. */
function inOrder(structs: readonly Struct[]): Struct[] {
  const writers = new Map<number, Writer>();
  for (const [client, own] of byClient(structs)) writers.set(client, { own, next: 0 });
  const writerOfMissing = (struct: Struct): Writer | undefined => {
    if (!(struct instanceof Item)) return undefined;
    const parent: unknown = struct.parent;
    const needed = [struct.origin, struct.rightOrigin, isId(parent) ? parent : null];
    for (const id of needed) {
      const writer = id && writers.get(id.client);
      const next = writer?.own[writer.next];
      if (id && next && next.id.client !== struct.id.client && next.id.clock <= id.clock) return writer;
    }
    return undefined;
  };

  const ordered: Struct[] = [];
  for (const writer of writers.values()) {
    const waiting = [writer];
    for (let last = waiting.at(-1); last; last = waiting.at(-1)) {
      const struct = last.own[last.next];
      const missing = struct && writerOfMissing(struct);
      if (missing && !waiting.includes(missing)) {
        waiting.push(missing);
        continue;
      }
      if (struct) ordered.push(struct);
      last.next++;
      // Whoever waits for this writer looks again.
      if (!struct || waiting.length > 1) waiting.pop();
    }
  }
  return ordered;
}

const isId = (value: unknown): value is ID => typeof value === "object" && value !== null && "clock" in value;

function byClient(structs: readonly Struct[]): Map<number, Struct[]> {
  const clients = new Map<number, Struct[]>();
  for (const struct of structs) {
    const own = clients.get(struct.id.client);
    if (own) own.push(struct);
    else clients.set(struct.id.client, [struct]);
  }
  return clients;
}

function writeEdit(
  clients: ReadonlyMap<number, readonly Struct[]>,
  deleted: ReadonlyMap<number, readonly Stretch[]>,
): Uint8Array {
  const encoder = new UpdateEncoderV1();
  const { restEncoder } = encoder;
  writeVarUint(restEncoder, clients.size);
  for (const [client, structs] of clients) {
    writeVarUint(restEncoder, structs.length);
    encoder.writeClient(client);
    writeVarUint(restEncoder, structs[0]?.id.clock ?? 0);
    for (const struct of structs) struct.write(encoder, 0);
  }
  writeVarUint(restEncoder, deleted.size);
  for (const [client, stretches] of deleted) {
    writeVarUint(restEncoder, client);
    writeVarUint(restEncoder, stretches.length);
    for (const { clock, len } of stretches) {
      writeVarUint(restEncoder, clock);
      writeVarUint(restEncoder, len);
    }
  }
  return encoder.toUint8Array();
}
