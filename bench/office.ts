import { readFileSync } from "node:fs";
import { setTimeout as wait } from "node:timers/promises";
import { World } from "@/e2e/world";
import { WITH_PARTS, withPartsInPlace } from "@/shared/service-client/repeated-parts";
import type { ServiceContext } from "../service/context";
import { startService } from "../service/service";
import { signInDesktop } from "../service/sessions/sessions";

const WORDS_PAUSE_MS = 50;

/** A running service with somebody's work in it, as Ana uses it. */
export interface Office<Work> {
  readonly world: World;
  /** Ana's, as her desktop client has it. */
  readonly token: string;
  readonly work: Work;
  /** Answers how long it took, in milliseconds. */
  ask(path: string, method?: string): Promise<number>;
  read<Answer>(path: string, method?: string): Promise<Answer>;
  /** Sends what may be refused. */
  attempt(path: string, method: string, body?: BodyInit | object): Promise<Response>;
  /** How many bytes a list takes for each of its entries, as pages read it. */
  weighEntry(path: string): Promise<number>;
  /** Until the newest page of its history is there. */
  openChat(id: string): Promise<number>;
}

/** `prepare` works in the data folder before the service starts, which knows nothing of it but what is stored. */
export async function openOffice<Work>(prepare: (service: ServiceContext) => Work): Promise<Office<Work>> {
  let prepared: { readonly work: Work; readonly token: string } | undefined;
  const world = await World.create(async (dataFolder) => {
    const service = await startService({ port: 0, dataFolder, fresh: false, development: false });
    prepared = { work: prepare(service), token: signInDesktop(service, "user_ana") };
    // Each text is read for searches soon after it was written, not a year of them at the next start.
    while (service.store.words.behind("canvases").length > 0) await wait(WORDS_PAUSE_MS);
    await service.stop();
  });
  if (!prepared) throw new Error("Nothing was prepared");
  const { work, token } = prepared;
  const send = async (path: string, method = "GET") => {
    const headers = { authorization: `Bearer ${token}` };
    const answer = await fetch(`${world.address}/api${path}`, { method, headers });
    if (!answer.ok) throw new Error(`${method} ${answer.url} answered ${answer.status}`);
    return answer;
  };
  return {
    world,
    token,
    work,
    async ask(path, method) {
      const started = performance.now();
      await (await send(path, method)).arrayBuffer();
      return performance.now() - started;
    },
    async read<Answer>(path: string, method?: string) {
      const { data } = (await (await send(path, method)).json()) as { readonly data: Answer };
      return data;
    },
    async attempt(path, method, body) {
      const isPlain = typeof body === "object" && Object.getPrototypeOf(body) === Object.prototype;
      const headers = {
        authorization: `Bearer ${token}`,
        ...(isPlain && { "content-type": "application/json" }),
      };
      const sent = isPlain ? JSON.stringify(body) : (body as BodyInit | undefined);
      const answer = await fetch(`${world.address}/api${path}`, { method, headers, body: sent ?? null });
      await answer.clone().arrayBuffer();
      return answer;
    },
    async weighEntry(path) {
      const headers = { authorization: `Bearer ${token}`, accept: WITH_PARTS };
      const answer = withPartsInPlace(await fetch(`${world.address}/api${path}`, { headers }));
      const weight = (await answer.clone().arrayBuffer()).byteLength;
      return weight / ((await answer.json()) as { readonly data: readonly unknown[] }).data.length;
    },
    async openChat(id) {
      const started = performance.now();
      const { body } = await send(`/chats/${id}/stream`);
      let text = "";
      // Leaving the loop closes the stream.
      for await (const piece of body?.pipeThrough(new TextDecoderStream()) ?? []) {
        text = text.slice(-100) + piece;
        if (text.includes("event: history_end")) return performance.now() - started;
      }
      throw new Error(`${id} ended before its history`);
    },
  };
}

const TICK_MS = 10;

/** How long a process has worked, as far as the system tells. */
export function processorMs(processId: number | undefined): number {
  const times = readFileSync(`/proc/${processId}/stat`, "utf8").split(") ")[1]?.split(" ") ?? [];
  return TICK_MS * (Number(times[11]) + Number(times[12]));
}

/** What a process holds in memory and has written to the disk, as far as the system tells. */
export function bytesOf(processId: number | undefined) {
  const number = (file: string, pattern: RegExp) =>
    Number(readFileSync(`/proc/${processId}/${file}`, "utf8").match(pattern)?.[1]);
  return {
    held: 1024 * number("status", /^VmRSS:\s+(\d+)/m),
    written: number("io", /^write_bytes: (\d+)/m),
  };
}
