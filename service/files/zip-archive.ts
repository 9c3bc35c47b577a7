import { crc32, createInflateRaw } from "node:zlib";
import { ServiceError } from "../contract/service-error";
import { oneAtATime } from "../long-work/one-at-a-time";

/** Unpacked, each may take a tenth of the service's memory. */
const inTurn = oneAtATime();

const MAX_UNPACKED_MB = 100;
const MAX_FILES = 1000;
const PIECE_BYTES = 256 * 1024;

/** An archive ends with the place of its list of contents, and a comment of at most 64 KB. */
const END = { mark: 0x06054b50, size: 22, longestComment: 0xffff };
const LISTED = { mark: 0x02014b50, size: 46 };
const STORED = { mark: 0x04034b50, size: 30 };

/** The kind of file in the rights that Unix notes. */
const KIND = 0o170000;
const LINK = 0o120000;

interface Entry {
  readonly name: string;
  readonly isEncrypted: boolean;
  readonly isLink: boolean;
  readonly method: number;
  readonly checksum: number;
  readonly packedSize: number;
  readonly size: number;
  readonly offset: number;
}

/**
 * The files of an archive by their places in it. What an archive says of its sizes may be wrong: nothing is unpacked
 * beyond them.
 */
export function readZip(archive: Buffer): Promise<Map<string, Buffer>> {
  return inTurn(async () => {
    const contents = new Map<string, Buffer>();
    for (const file of listFiles(archive)) {
      const pieces: Buffer[] = [];
      for await (const piece of contentOf(archive, file)) pieces.push(piece);
      contents.set(file.place, Buffer.concat(pieces));
    }
    return contents;
  });
}

/** The places of an archive's files, once each is known to be whole. Nothing of them is kept. */
export function checkZip(read: () => Promise<Buffer>): Promise<Set<string>> {
  return inTurn(async () => {
    const archive = await read();
    const files = listFiles(archive);
    for (const file of files) for await (const _ of contentOf(archive, file));
    return new Set(files.map(({ place }) => place));
  });
}

function listFiles(archive: Buffer): (Entry & { readonly place: string })[] {
  const entries = readable(() => listEntries(archive)).map((entry) => ({
    ...entry,
    place: placeOf(entry.name),
  }));
  const files = entries.filter(({ name, place, isLink }) => place && !isLink && !/[\\/]$/.test(name));
  if (files.length > MAX_FILES) throw refused(`This package holds more than ${MAX_FILES} files.`);
  checkPackageSize(files.reduce((total, { size }) => total + size, 0));
  if (files.some(({ isEncrypted }) => isEncrypted)) throw refused("This package is locked with a password.");
  return files;
}

export function checkPackageSize(bytes: number): void {
  if (bytes > MAX_UNPACKED_MB * 1_000_000)
    throw refused(`This package is larger than ${MAX_UNPACKED_MB} MB.`);
}

function listEntries(archive: Buffer): Entry[] {
  const end = findEnd(archive);
  const entries: Entry[] = [];
  let at = archive.readUInt32LE(end + 16);
  for (let left = archive.readUInt16LE(end + 10); left > 0; left--) {
    if (archive.readUInt32LE(at) !== LISTED.mark) throw new RangeError("No entry stands there");
    const nameEnd = at + LISTED.size + archive.readUInt16LE(at + 28);
    entries.push({
      name: archive.toString("utf8", at + LISTED.size, nameEnd),
      isEncrypted: (archive.readUInt16LE(at + 8) & 1) === 1,
      isLink: ((archive.readUInt32LE(at + 38) >>> 16) & KIND) === LINK,
      method: archive.readUInt16LE(at + 10),
      checksum: archive.readUInt32LE(at + 16),
      packedSize: archive.readUInt32LE(at + 20),
      size: archive.readUInt32LE(at + 24),
      offset: archive.readUInt32LE(at + 42),
    });
    at = nameEnd + archive.readUInt16LE(at + 30) + archive.readUInt16LE(at + 32);
  }
  return entries;
}

function findEnd(archive: Buffer): number {
  const last = archive.length - END.size;
  for (let at = last; at >= Math.max(0, last - END.longestComment); at--) {
    if (archive.readUInt32LE(at) === END.mark) return at;
  }
  throw new RangeError("No end is marked");
}

/** What a file holds, piece by piece. It is known to be whole only once the last one has come. */
async function* contentOf(archive: Buffer, entry: Entry): AsyncGenerator<Buffer> {
  const { name, method, offset, packedSize, size, checksum } = entry;
  const packed = readable(() => {
    if (archive.readUInt32LE(offset) !== STORED.mark) throw new RangeError("No file stands there");
    const start =
      offset + STORED.size + archive.readUInt16LE(offset + 26) + archive.readUInt16LE(offset + 28);
    return archive.subarray(start, start + packedSize);
  });
  if (method !== 0 && method !== 8) throw refused(`“${name}” is packed in a way that can't be read.`);
  const damaged = refused(`“${name}” is damaged.`);
  let [length, sum] = [0, 0];
  try {
    for await (const piece of method === 0 ? [packed] : unpack(packed)) {
      length += piece.length;
      if (length > size) throw damaged;
      sum = crc32(piece, sum);
      yield piece;
    }
  } catch {
    throw damaged;
  }
  if (length !== size || sum !== checksum) throw damaged;
}

function unpack(packed: Buffer): AsyncIterable<Buffer> {
  const unpacking = createInflateRaw({ chunkSize: PIECE_BYTES });
  unpacking.end(packed);
  return unpacking;
}

/** Where a file lies within the package, whichever system packed it. */
function placeOf(name: string): string {
  const parts = name.replaceAll("\\", "/").split("/");
  if (parts[0] === "" || /^[a-z]:/i.test(name) || parts.includes("..") || name.includes("\0")) {
    throw refused(`“${name}” would lie outside of the skill's folder.`);
  }
  return parts.filter((part) => part !== "" && part !== ".").join("/");
}

function readable<Value>(read: () => Value): Value {
  try {
    return read();
  } catch (error) {
    if (error instanceof RangeError) throw refused("This file is no zip package that can be read.");
    throw error;
  }
}

function refused(reason: string): ServiceError {
  return new ServiceError(422, reason);
}
