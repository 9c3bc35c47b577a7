import { constants, deflateSync, inflateSync } from "node:zlib";
import { joinPieces } from "@/shared/collaboration/join-pieces";
import { createId } from "@/shared/identifiers";
import { inWorker } from "../long-work/in-worker";
import { recordGroups } from "../store/record-groups";
import type { Store, StoredRecord } from "../store/store";
import { markdownFromDocumentState } from "./canvas-text";
import { canvasJournals } from "./journal-keys";

/** A canvas's text as it stood when somebody had written in it for a while. */
export interface CanvasVersion extends StoredRecord {
  readonly canvas_id: string;
  readonly version: number;
  /** Who wrote last, or had the assistant write. Null when a breakdown left nobody who knows. */
  readonly author_id: string | null;
  /** Everybody who wrote in it. Where nobody noted that, the author alone. */
  readonly writer_ids?: readonly string[];
  readonly source: "user" | "assistant";
  readonly title: string | null;
  readonly modified_at: string;
  /** Its text is gone for good. The rest stays, so that no other version ever gets its number. */
  readonly is_deleted?: boolean;
}

const versions = recordGroups<CanvasVersion>("canvas-versions", "canvas_id");

/** Hears in which canvas a version was made or deleted. Answers the function that ends it. */
export function onVersionChange(store: Store, listener: (canvasId: string) => void): () => void {
  return versions(store).onChange(listener);
}

/** Newest first. */
export function versionsOf(store: Store, canvasId: string): readonly CanvasVersion[] {
  return versions(store).list(canvasId).toReversed();
}

/** Shorter ones are packed sooner than they are sent to another thread. */
const LONG_BYTES = 300_000;

type NewVersion = Omit<CanvasVersion, "id" | "version" | "is_deleted">;

/**
 * @param states Edits that make the text together, one after the other.
 * @param text The same as markdown. Where nobody knows it yet, the version's first reader has it written, or it is written
 *   beside the service if it is long.
 */
export function addVersion(
  store: Store,
  version: NewVersion,
  states: readonly Uint8Array[],
  text?: string,
): CanvasVersion {
  const id = createId("history");
  const number = (versionsOf(store, version.canvas_id)[0]?.version ?? 0) + 1;
  const isLong = states.reduce((sum, { length }) => sum + length, 0) > LONG_BYTES;
  // Packing and joining a long one takes most of a second: that is done beside the service once the version is safe.
  const pieces = isLong
    ? states.map((state) => deflateSync(state, { level: constants.Z_NO_COMPRESSION }))
    : [deflateSync(joinPieces(states))];
  const added = store.transaction(() => {
    const added = versions(store).put({ ...version, id, version: number });
    for (const piece of pieces) store.journals.add(keyOf(added, "state"), piece);
    if (text !== undefined) keepText(store, added, text);
    return added;
  });
  if (isLong) void finishBeside(store, added);
  return added;
}

/** Its text is needed soon: what is written next is compared with it. */
async function finishBeside(store: Store, version: CanvasVersion): Promise<void> {
  await pack(store, version);
  // The first reader has it written else, and the service may have been stopped.
  await prepareVersion(store, version).catch(() => {});
}

async function pack(store: Store, version: CanvasVersion): Promise<void> {
  const key = keyOf(version, "state");
  try {
    const packed = await inWorker("packedState", store.journals.read(key));
    await store.journals.replaceInSteps(key, packed, () => store.journals.read(key).length > 0);
  } catch {
    // It can be read as it is, and the service may have been stopped.
  }
}

export function deleteVersion(store: Store, version: CanvasVersion): void {
  store.transaction(() => {
    versions(store).put({ ...version, is_deleted: true });
    store.journals.remove(keyOf(version, ""));
  });
}

/** The versions' texts go with the canvas's other journals. */
export function removeVersions(store: Store, canvasId: string): void {
  versions(store).removeGroup(canvasId);
}

interface VersionText {
  readonly state: Uint8Array | null;
  readonly markdown: string | null;
}

/** What can't be read any more is null. */
export function readVersion(store: Store, version: CanvasVersion): VersionText {
  try {
    const states = readPieces(store, version, "state");
    const state = states.length > 1 ? joinPieces(states) : (states[0] ?? null);
    const [text] = readPieces(store, version, "text");
    return { state, markdown: text?.toString() ?? (state && writeText(store, version, state)) };
  } catch (error) {
    console.error(`Version ${version.version} of ${version.canvas_id} can't be read`, error);
    return { state: null, markdown: null };
  }
}

/** The markdown alone: a long version's pieces needn't be joined for it. */
export function readVersionText(store: Store, version: CanvasVersion): string | null {
  try {
    const [text] = readPieces(store, version, "text");
    if (text) return text.toString();
  } catch {
    // Whoever reads all of it says what is wrong.
  }
  return readVersion(store, version).markdown;
}

function readPieces(store: Store, version: CanvasVersion, part: "state" | "text"): Buffer[] {
  return store.journals.read(keyOf(version, part)).map((piece) => inflateSync(piece));
}

/** Has what takes long done beside the service: joining its pieces, and writing a text that nobody knows yet. */
export async function prepareVersion(store: Store, version: CanvasVersion): Promise<void> {
  const hasText = () => store.journals.read(keyOf(version, "text")).length > 0;
  if (store.journals.read(keyOf(version, "state")).length > 1) await pack(store, version);
  const states = store.journals.read(keyOf(version, "state"));
  if (states.length === 0 || hasText()) return;
  // What can't be read says so when it is asked for.
  const text = await inWorker("documentText", states).catch(() => undefined);
  const isThere = store.journals.read(keyOf(version, "state")).length > 0;
  if (text !== undefined && isThere && !hasText()) keepText(store, version, text);
}

function writeText(store: Store, version: CanvasVersion, state: Uint8Array): string {
  const text = markdownFromDocumentState(state);
  keepText(store, version, text);
  return text;
}

function keepText(store: Store, version: CanvasVersion, text: string): void {
  const level = text.length > LONG_BYTES ? constants.Z_BEST_SPEED : constants.Z_DEFAULT_COMPRESSION;
  store.journals.add(keyOf(version, "text"), deflateSync(text, { level }));
}

function keyOf({ canvas_id, id }: CanvasVersion, part: "state" | "text" | ""): string {
  return `${canvasJournals(canvas_id)}version:${id}:${part}`;
}
