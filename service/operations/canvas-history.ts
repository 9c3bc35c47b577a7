import { setImmediate as turn } from "node:timers/promises";
import type { CanvasHistoryEntry } from "@/api/types";
import type { ServiceContext } from "../context";
import { notFound } from "../contract/service-error";
import {
  type CanvasVersion,
  deleteVersion,
  prepareVersion,
  readVersion,
  versionsOf,
} from "../documents/versions";
import { people, userAnswer } from "../records/people";
import { memberCanvasFor } from "../rights/canvases-and-folders";
import { versionFor } from "../rights/versions";
import { operations } from "./operations";

/** Each comes with its whole text. */
const MAX_SIZE = 50;
/** Of long texts a page has fewer, but always those of which a list is made: one and the one before. */
const LONG_PAGE = 2_000_000;
const FEWEST = 2;

export const canvasHistory = operations({
  async listCanvasHistory({ user, path, query: { size = 10, after }, store, service }) {
    const canvas = memberCanvasFor(store, user, path.canvas_id, "viewer", "history");
    // The list begins with the text as it is now. Whoever reads on has it already.
    if (!after) {
      await service.prepareCanvas(canvas.id);
      // It may have been made this very moment, and is compared with the text.
      const [newest] = versionsOf(store, canvas.id);
      if (newest) await prepareVersion(store, newest);
      service.keepCanvasVersion(canvas.id);
    }
    const all = versionsOf(store, canvas.id);
    // Deleted ones are still known by their ids: a list may go on after one that went meanwhile.
    const place = after ? all.findIndex(({ id }) => id === after) : -1;
    if (after && place < 0) throw notFound("Version");
    const following = all.slice(place + 1).filter(({ is_deleted }) => !is_deleted);
    const data: CanvasHistoryEntry[] = [];
    let letters = 0;
    for (const version of following.slice(0, Math.min(Math.max(size, 1), MAX_SIZE))) {
      if (letters > LONG_PAGE && data.length >= FEWEST) break;
      await prepareVersion(store, version);
      // Somebody may have lost their access meanwhile.
      memberCanvasFor(store, user, canvas.id, "viewer", "history");
      const entry = wholeAnswer(service, version);
      letters += (entry.content?.length ?? 0) + (entry.content_yjs_data?.length ?? 0);
      data.push(entry);
      // Others are answered in between.
      await turn();
    }
    return {
      data,
      page_info: { end_cursor: data.at(-1)?.id ?? null, has_next_page: data.length < following.length },
    };
  },

  listCanvasHistoryMetadata({ user, path, query, store, service }) {
    const canvas = memberCanvasFor(store, user, path.canvas_id, "viewer", "history");
    const wanted = new Set(query.history_id);
    const found = versionsOf(store, canvas.id).filter(({ id, is_deleted }) => wanted.has(id) && !is_deleted);
    return { data: found.map((version) => displayAnswer(service, version)) };
  },

  async getCanvasHistoryEntry({ user, path, store, service }) {
    await prepareVersion(store, versionFor(store, user, path, "viewer"));
    const entry = wholeAnswer(service, versionFor(store, user, path, "viewer"));
    return { data: { ...entry, author_name: entry.author?.full_name ?? entry.author?.email ?? null } };
  },

  deleteCanvasHistoryEntry({ user, path, store }) {
    deleteVersion(store, versionFor(store, user, path, "editor"));
    return { data: null };
  },
});

function displayAnswer(service: ServiceContext, version: CanvasVersion): CanvasHistoryEntry {
  const { id, version: number, modified_at, source, title, author_id } = version;
  const author = author_id ? people(service.store).get(author_id) : undefined;
  const entry = { id, version: number, modified_at, source, title };
  return author ? { ...entry, author: userAnswer(service, author) } : entry;
}

function wholeAnswer(service: ServiceContext, version: CanvasVersion): CanvasHistoryEntry {
  const { state, markdown } = readVersion(service.store, version);
  return {
    ...displayAnswer(service, version),
    content: markdown,
    content_yjs_data: state && Buffer.from(state).toString("base64"),
  };
}
