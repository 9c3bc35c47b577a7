import { setTimeout as wait } from "node:timers/promises";
import { HocuspocusProvider, HocuspocusProviderWebsocket } from "@hocuspocus/provider";
import { WebSocket } from "ws";
import { XmlElement, XmlText } from "yjs";
import { buildCollaborationDocumentName } from "@/shared/collaboration/document-name";
import { NORTHWIND } from "../service/seeds/northwind";

/** As fast as people type who know what they want to say. */
const LETTERS_A_SECOND = 5;

export interface Typists {
  /** Lets each of them type for a while, and answers how many letters that were. */
  type(ms: number): Promise<number>;
  leave(): void;
}

/** People with a canvas each, every one at a window of their own. */
export async function seatTypists(
  address: string,
  canvasIds: readonly string[],
  newToken: () => Promise<string>,
): Promise<Typists> {
  const seats = await Promise.all(
    canvasIds.map(async (canvasId) => {
      const seat = await joinDocument(address, canvasId, await newToken());
      return { ...seat, line: firstLine(seat.provider) };
    }),
  );
  return {
    async type(ms) {
      const gapMs = 1000 / LETTERS_A_SECOND / seats.length;
      const started = performance.now();
      let letters = 0;
      while (letters * gapMs < ms) {
        // One after the other, as people do, and not all at the same moment.
        const line = seats[letters % seats.length]?.line;
        line?.insert(line.length, "a");
        letters += 1;
        await wait(started + letters * gapMs - performance.now());
      }
      return letters;
    },
    leave() {
      for (const seat of seats) seat.leave();
    },
  };
}

/** Opens a canvas's document as a window of its own does. */
export async function joinDocument(address: string, canvasId: string, token: string) {
  const websocketProvider = new HocuspocusProviderWebsocket({
    url: `${address.replace("http", "ws")}/ws`,
    WebSocketPolyfill: WebSocket,
  });
  const name = buildCollaborationDocumentName({ orgId: NORTHWIND, canvasId, isActionItems: false });
  const provider = new HocuspocusProvider({ websocketProvider, name, token });
  const isThere = new Promise((resolve) => provider.on("synced", resolve));
  provider.attach();
  await isThere;
  return {
    provider,
    leave() {
      provider.destroy();
      websocketProvider.destroy();
    },
  };
}

export function firstLine({ document }: HocuspocusProvider): XmlText {
  const block = document.getXmlFragment("default").get(0);
  const line = block instanceof XmlElement ? block.get(0) : undefined;
  if (line instanceof XmlText) return line;
  throw new Error("The canvas has no first line");
}
