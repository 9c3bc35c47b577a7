import { type Doc, encodeStateAsUpdate, type Transaction } from "yjs";
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import { collection, type Store, type StoredRecord } from "../store/store";
import { isLong } from "./long-document";
import { showVersionInChat } from "./show-version-in-chat";
import {
  addVersion,
  type CanvasVersion,
  prepareVersion,
  readVersionText,
  removeVersions,
  versionsOf,
} from "./versions";

/** Who stops for so long has written something that is worth going back to. */
const PAUSE_MS = 2 * MINUTE_MS;
/** The assistant changes passage after passage, and stops for good. In a chat its turn says when. */
const ASSISTANT_PAUSE_MS = 3000;
/** Who writes without a pause gets a version all the same. */
const LATEST_MS = 10 * MINUTE_MS;
/** Whoever begins after so long doesn't write together with the one before, whose version bears another name. */
const TOGETHER_MS = 20_000;
/** Some sentences. What is deleted at once, as when an older version is restored, was there on purpose. */
const MANY_LETTERS = 100;

export interface Writer extends Pick<CanvasVersion, "author_id" | "source"> {
  /** Where the assistant was asked. The chat shows what it wrote. */
  readonly chat_id?: string | undefined;
}

/** What was written since the last version. It waits here while nobody has the canvas open. */
interface NewWriting extends StoredRecord, Writer {
  readonly writer_ids: readonly string[];
  readonly begun_at: number;
  readonly edited_at: number;
}

const newWritings = collection<NewWriting>("new-writings");

/** Makes versions of a canvas's text from its journal while people write. */
export interface VersionKeeper {
  /** Hears of an edit before it is added to the journal. */
  beforeEdit(writer: Writer): void;
  /** Makes a version of what was written since the last one, if anything was; for a chat only of what was asked there. */
  keep(chatId?: string): void;
  /** The same, unless the writer only goes on: what people and the assistant write are versions of their own. */
  keepOthers(writer: Writer): void;
  close(): void;
}

interface KeptText {
  readonly canvasId: string;
  readonly journalKey: string;
  readonly document: Doc;
  readonly readText: () => string;
  /** Reads it while others are answered. */
  readonly readInSteps: () => Promise<void>;
  /** The journal holds edits of which nobody knows whether there is a version. */
  readonly isLeftOver: boolean;
}

export function keepVersions(
  service: ServiceContext,
  { canvasId, journalKey, document, readText, readInSteps, isLeftOver }: KeptText,
): VersionKeeper {
  const { store, clock } = service;
  const record = () => canvases(store).get(canvasId);
  let writing = newWritings(store).get(canvasId);
  if (!writing && isLeftOver) writing = begin({ author_id: null, source: "user" });
  let timer: NodeJS.Timeout | undefined;
  /** Since the last edit that is in the journal. */
  let deletedLetters = 0;

  function begin(writer: Writer): NewWriting {
    const now = clock.now();
    const writer_ids = writer.author_id ? [writer.author_id] : [];
    return { id: canvasId, ...writer, writer_ids, begun_at: now, edited_at: now };
  }

  const add = (
    writer: Writer & Partial<NewWriting>,
    time: number,
    states: readonly Uint8Array[],
    text?: string,
  ) => {
    const modified_at = new Date(time).toISOString();
    const { author_id, writer_ids = [], source, chat_id } = writer;
    const title = record()?.title ?? null;
    const made = { canvas_id: canvasId, author_id, writer_ids, source, title, modified_at };
    const version = addVersion(store, made, states, text);
    if (chat_id) showVersionInChat(service, version, chat_id);
  };
  /** The edit at hand has changed the document, but isn't in its journal yet. */
  const statesBefore = () => store.journals.read(journalKey);
  /** All edits are in the journal by then. */
  const statesNow = () => (isLong(document) ? statesBefore() : [encodeStateAsUpdate(document)]);

  const isNew = (text: string) => {
    const [newest] = versionsOf(store, canvasId);
    if (newest?.is_deleted) return true;
    return text !== (newest ? readVersionText(store, newest) : "");
  };
  /** People's words are safe in the journal: nobody is to be stopped because there is no version of them. */
  const orTell = (work: () => void) => {
    try {
      work();
    } catch (error) {
      console.error(`No version of ${canvasId} could be kept`, error);
    }
  };

  const keep = () =>
    orTell(() => {
      clearTimeout(timer);
      if (!writing || !record()) return;
      const text = readText();
      // What was written and taken back is no version.
      if (isNew(text)) add(writing, writing.edited_at, statesNow(), text);
      writing = undefined;
      newWritings(store).remove(canvasId);
    });
  /** For a version that nobody waits for. Whoever opens a long text may be the first since it was written. */
  const keepInSteps = async () => {
    const due = writing?.begun_at;
    try {
      await readInSteps();
      const [newest] = versionsOf(store, canvasId);
      if (newest) await prepareVersion(store, newest);
    } catch {
      // Then it is read at once, and what is wrong with it is told.
    }
    // Whoever has begun to write meanwhile gets theirs after a pause, and what was closed when it is opened again.
    if (timer && writing?.begun_at === due) keep();
  };
  const keepSoon = ({ begun_at, edited_at, source, chat_id }: NewWriting) => {
    clearTimeout(timer);
    const pause = source === "assistant" ? ASSISTANT_PAUSE_MS : PAUSE_MS;
    const due = chat_id ? begun_at + LATEST_MS : Math.min(edited_at + pause, begun_at + LATEST_MS);
    timer = setTimeout(keepInSteps, Math.max(0, due - clock.now()));
  };

  const goesOn = (writer: Writer) => {
    if (!writing) return true;
    if (writing.source !== writer.source) return false;
    const isSamePerson = writing.author_id === writer.author_id;
    if (writer.source === "user") return isSamePerson || clock.now() - writing.edited_at < TOGETHER_MS;
    return isSamePerson && writing.chat_id === writer.chat_id;
  };

  const keepWhatGoes = (writer: Writer) => {
    const canvas = record();
    const isMuchGone = writer.source === "user" && deletedLetters >= MANY_LETTERS;
    if (writing && (isMuchGone || !goesOn(writer))) {
      add(writing, writing.edited_at, statesBefore());
      writing = undefined;
    } else if (!writing && canvas?.content && versionsOf(store, canvasId).length === 0) {
      // The text with which the canvas began.
      const creator: Writer = { author_id: canvas.creator_id, source: "user" };
      add(creator, Date.parse(canvas.updated_at), statesBefore(), canvas.content);
    }
  };

  const countDeleted = ({ deleteSet }: Transaction) => {
    for (const stretches of deleteSet.clients.values()) {
      for (const { len } of stretches) deletedLetters += len;
    }
  };
  document.on("afterTransaction", countDeleted);
  if (writing) keepSoon(writing);

  return {
    beforeEdit(writer) {
      orTell(() => keepWhatGoes(writer));
      deletedLetters = 0;
      const { begun_at = clock.now(), writer_ids = [] } = writing ?? {};
      const isNewWriter = !writing || (writer.author_id !== null && !writer_ids.includes(writer.author_id));
      const begun = begin(writer);
      const all = isNewWriter ? [...writer_ids, ...begun.writer_ids] : writer_ids;
      writing = { ...begun, begun_at, writer_ids: all };
      // After a crash it must still be known who wrote.
      if (isNewWriter) newWritings(store).put(writing);
      keepSoon(writing);
    },
    keep: (chatId) => void ((!chatId || writing?.chat_id === chatId) && keep()),
    keepOthers: (writer) => void (goesOn(writer) || keep()),
    close() {
      clearTimeout(timer);
      timer = undefined;
      document.off("afterTransaction", countDeleted);
      orTell(() => {
        if (writing && record()) newWritings(store).put(writing);
      });
    },
  };
}

/** For a canvas that is gone. */
export function forgetVersions(store: Store, canvasId: string): void {
  newWritings(store).remove(canvasId);
  removeVersions(store, canvasId);
}

/** Whether something was written in a canvas that nobody has open, of which there is no version yet. */
export function hasNewWriting(store: Store, canvasId: string, chatId?: string): boolean {
  const writing = newWritings(store).get(canvasId);
  return writing !== undefined && (!chatId || writing.chat_id === chatId);
}
