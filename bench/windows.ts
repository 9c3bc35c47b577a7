import { setTimeout as wait } from "node:timers/promises";
import type { UserAnswersChangedEvent, UserLibraryChangedEvent } from "@/api/types";
import { WITH_PARTS } from "@/shared/service-client/repeated-parts";

/** What a window shows of the library while somebody works in it. */
export const LIBRARY = {
  folders: "/folders?size=200&view=all",
  viewed: "/canvas/?view=recently_viewed&folder_id=all&size=50",
  pins: "/users/me/pinned-items?size=100",
} as const;

const LOOK_EVERY_MS = 20;

/** Windows of several people, each of which reads again what it hears that others have changed. */
export interface Windows {
  /** Does what the windows hear of, and waits until they have read it. */
  whileTheyFollow(change: () => Promise<unknown>): Promise<void>;
  close(): void;
}

export async function openWindows(address: string, tokens: readonly string[]): Promise<Windows> {
  const closing = new AbortController();
  let told = 0;
  let reading = 0;
  const readFor = async (token: string, path: string) => {
    const headers = { authorization: `Bearer ${token}`, accept: WITH_PARTS };
    await (await fetch(`${address}/api${path}`, { headers })).arrayBuffer();
  };
  const follow = async (token: string, news: ReadableStream<string>) => {
    let text = "";
    for await (const piece of news) {
      const events = (text + piece).split("\n\n");
      text = events.pop() ?? "";
      for (const event of events.filter((each) => /library_changed|answers_changed/.test(each))) {
        told += 1;
        reading += 1;
        void Promise.all(pathsAfter(event).map((path) => readFor(token, path))).finally(() => {
          reading -= 1;
        });
      }
    }
  };
  for (const token of tokens) {
    const headers = { authorization: `Bearer ${token}` };
    const { body } = await fetch(`${address}/api/users/me/events/stream`, {
      headers,
      signal: closing.signal,
    });
    // Closing ends it in the middle.
    if (body) follow(token, body.pipeThrough(new TextDecoderStream())).catch(() => {});
  }
  return {
    async whileTheyFollow(change) {
      const before = told;
      await change();
      while (told - before < tokens.length || reading > 0) await wait(LOOK_EVERY_MS);
    },
    close: () => closing.abort(),
  };
}

/** As `follow-others-changes` of the pages does it. */
function pathsAfter(event: string): readonly string[] {
  const data = JSON.parse(/^data: (.*)$/m.exec(event)?.[1] ?? "{}");
  if (event.includes("answers_changed")) {
    const { refresh_keys } = data as UserAnswersChangedEvent["data"];
    return Object.values(LIBRARY).filter((path) => refresh_keys.includes(path.replace(/\?.*/, "")));
  }
  const ids = (data as UserLibraryChangedEvent["data"])?.folder_ids;
  if (!ids) return Object.values(LIBRARY);
  return [`/folders?${ids.map((id) => `folder_ids=${id}`).join("&")}`];
}
