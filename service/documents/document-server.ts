import type { IncomingMessage } from "node:http";
import type { WebSocket } from "ws";
import { isTooMuchText } from "@/shared/document/longest-text";
import type { ServiceContext, TextChange } from "../context";
import { ServiceError } from "../contract/service-error";
import { type ActionItemRecord, actionItems } from "../records/action-items";
import { type CanvasRecord, canvases } from "../records/canvases";
import { announceChanges } from "./announce-changes";
import { keepWords } from "./canvas-words";
import { createRooms } from "./rooms";
import { serveWindow } from "./serve-window";
import { hasNewWriting } from "./version-keeper";
import { watchAccess } from "./watch-access";

export interface DocumentServer {
  accept(socket: WebSocket, request: IncomingMessage): void;
  /** The canvas as its document reads at this moment. */
  readCanvas(id: string): CanvasRecord | undefined;
  /** A proposed change as its card reads at this moment. */
  readActionItem(id: string): ActionItemRecord | undefined;
  /** Reads in steps what people have written in the canvas until now: `readCanvas` then holds up nobody. */
  prepareReading(id: string): Promise<void>;
  /** The same for what changes the text, which is opened in steps if it is long. */
  prepareCanvas(id: string): Promise<void>;
  /** Lets the assistant change the canvas's text, as a version of its own. */
  writeCanvas(id: string, change: TextChange, askerId: string | null, chatId?: string): void;
  /** Changes the canvas's text for a person who does it outside of the text. */
  editCanvas(id: string, change: TextChange, personId: string): void;
  /** Makes a version of what was written since the last one; for a chat only of what was asked there. */
  keepVersion(canvasId: string, chatId?: string): void;
  stop(): void;
}

/** Keeps shared documents and passes every edit on to all who have them open. */
export function createDocumentServer(service: ServiceContext): DocumentServer {
  const rooms = createRooms(service);
  const sockets = new Set<WebSocket>();
  const endings = [watchAccess(service, rooms), announceChanges(service, rooms), keepWords(service.store)];
  const prepareReading = async (id: string) => rooms.find(id)?.readInSteps();
  return {
    accept(socket, request) {
      sockets.add(socket);
      socket.once("close", () => sockets.delete(socket));
      serveWindow(service, rooms, socket, request);
    },
    readCanvas(id) {
      rooms.find(id)?.writeRecord();
      return canvases(service.store).get(id);
    },
    readActionItem(id) {
      const item = actionItems(service.store).get(id);
      if (item) for (const room of rooms.withItem(item)) room.writeRecord();
      return actionItems(service.store).get(id);
    },
    prepareReading,
    async prepareCanvas(id) {
      const canvas = canvases(service.store).get(id);
      if (!canvas) return;
      const place = { orgId: canvas.organization_id, canvasId: id, isActionItems: false };
      // Whoever can't wait reads it themselves, and hears what is wrong with it.
      await rooms.prepare(place)?.catch(() => {});
      await prepareReading(id);
    },
    writeCanvas(id, change, askerId, chatId) {
      const writer = { author_id: askerId, source: "assistant", chat_id: chatId } as const;
      rooms.visit(id, (room) => room.takeText(withinLimits(change), writer));
    },
    editCanvas(id, change, personId) {
      rooms.visit(id, (room) => room.takeText(withinLimits(change), { author_id: personId, source: "user" }));
    },
    keepVersion(canvasId, chatId) {
      if (rooms.find(canvasId) || hasNewWriting(service.store, canvasId, chatId)) {
        rooms.visit(canvasId, (room) => room.keepVersion(chatId));
      }
    },
    stop() {
      for (const end of endings) end();
      rooms.close();
      for (const socket of sockets) socket.terminate();
    },
  };
}

/** Windows that have the canvas open must be able to show it. What is too long already may get shorter. */
function withinLimits(change: TextChange): TextChange {
  return (before) => {
    const after = typeof change === "string" ? change : change(before);
    if (after.length > before.length && isTooMuchText(after)) {
      throw new ServiceError(413, "The canvas would get too long");
    }
    return after;
  };
}
