/*
 * Measures a real service against a model server that this bench controls: first the time to the
 * first word of short answers, then the processor time and memory of long turns with many tool
 * calls. Questions go in by HTTP, while their progress comes back over a separate chat listener.
 * Each turn is waited for until it ends, so that the next one starts from a finished chat and no
 * event is left over for it.
 */
import { readFileSync } from "node:fs";
import { World } from "@/e2e/world";
import { type ChatListener, listenToChat } from "@/service/assistant/chat-listener";
import { type ModelServer, startModelServer } from "@/service/models/model-server";
import { orgModels } from "@/service/records/models";
import { YEAR_CHAT } from "@/service/seeds/conversations";
import { NORTHWIND } from "@/service/seeds/northwind";
import { signInBrowser } from "@/service/sessions/sessions";
import { encrypt } from "@/service/store/encryption";
import { openStore } from "@/service/store/store";
import { systemClock } from "@/shared/clock";
import { type Figure, median } from "./figure";

const MODEL = "org_model_bench";
const QUESTIONS = 15;
const TURNS = 3;
const STEPS = 200;
/** How the system counts a process's time. */
const TICK_MS = 10;

/** What the service adds to a model's own time, in a chat of 1,000 messages. */
export default async function measureModels(): Promise<Figure[]> {
  // Comes before the world, because the model's record stores this server's address.
  const server = await startModelServer();
  let cookie = "";
  const world = await World.create(async (dataFolder) => {
    cookie = addModelAndSession(dataFolder, server);
  });
  const name = `korvel_session_${new URL(world.address).port}`;
  const headers = { cookie: `${name}=${cookie}`, "content-type": "application/json" };
  const window = listenToChat(
    { address: world.address, signIn: () => headers.cookie },
    "user_ben",
    YEAR_CHAT,
  );
  const ask = async (text: string) => {
    const body = JSON.stringify({ message: { content: [{ type: "text", text }] }, model: MODEL });
    const address = `${world.address}/api/chats/${YEAR_CHAT}/messages`;
    const answer = await fetch(address, { method: "POST", headers, body });
    if (!answer.ok) throw new Error(`The question was refused: ${await answer.text()}`);
  };
  try {
    // The chat's history arrives first on the same stream. Timing starts once it is through, so
    // that reading it doesn't count.
    await window.next("history_end");
    const times: number[] = [];
    for (let count = 0; count < QUESTIONS; count++) times.push(await millisecondsToFirstWord(window, ask));

    const id = world.processId ?? 0;
    const work: number[] = [];
    const memory: number[] = [];
    for (let turn = 0; turn < TURNS; turn++) {
      // Both readings are totals of the running process, so each turn is measured as the
      // difference from its own start.
      const [workBefore, memoryBefore] = [workOf(id), memoryOf(id)];
      for (let step = 0; step < STEPS; step++) {
        const input = { tool_caption: `Step ${step}` };
        // All 200 replies are queued before the question is asked, so the turn finds each next
        // tool call ready.
        server.queue({ parts: [{ think: "I look at it." }, { call: "read_canvas", input }] });
      }
      await ask("Read the canvas again and again.");
      await window.next("turn_end");
      work.push((workOf(id) - workBefore) / 1000);
      memory.push(memoryOf(id) - memoryBefore);
    }
    return [
      { what: "first word of an own model's answer", value: median(times), unit: "ms", limit: 30 },
      { what: "work of a turn of 200 steps", value: median(work), unit: "s", limit: 4 },
      { what: "memory that the first of them takes", value: memory[0] ?? Number.NaN, unit: "MB" },
      { what: "memory that one more takes", value: median(memory), unit: "MB", limit: 60 },
    ];
  } finally {
    // The listener leaves while the service still runs, and the model server stops last, after the
    // service that calls it.
    window.leave();
    await world.remove();
    await server.stop();
  }
}

/** The model answers at once: what passes is the service's own time. */
async function millisecondsToFirstWord(window: ChatListener, ask: (text: string) => Promise<void>) {
  const start = performance.now();
  // Not awaited yet: the first word may reach the listener before the request itself is answered,
  // and waiting here would add that to the time. A refused question still throws at the later
  // await.
  const asked = ask("When does the beta open?");
  await window.next("block_patch");
  const time = performance.now() - start;
  await asked;
  await window.next("turn_end");
  return time;
}

/** Answers the cookie's value. */
function addModelAndSession(dataFolder: string, server: ModelServer): string {
  const store = openStore(dataFolder);
  orgModels(store).put({
    id: MODEL,
    organization_id: NORTHWIND,
    label: "Bench",
    kind: "custom",
    enabled: true,
    model_api: "openai_chat_completions",
    base_url: `${server.address}/v1`,
    provider_model_id: "bench",
    encrypted_credentials: encrypt({ dataFolder }, "key", MODEL),
  });
  const cookie = signInBrowser({ store, clock: systemClock }, "user_ben", undefined, false);
  store.close();
  return cookie;
}

function workOf(processId: number): number {
  // The process's name stands in parentheses and may hold spaces, so counting starts behind it.
  // Index 0 is then the third field of the line, and 11 and 12 are the ticks spent in user and in
  // system mode. With 150 and 50 ticks the answer is 2000 ms.
  const fields = readFileSync(`/proc/${processId}/stat`, "utf8").split(") ")[1]?.split(" ") ?? [];
  return (Number(fields[11]) + Number(fields[12])) * TICK_MS;
}

function memoryOf(processId: number): number {
  // The system gives kB, so 204800 becomes 200 MB. Without a match the result is NaN, not 0.
  const size = /VmRSS:\s+(\d+) kB/.exec(readFileSync(`/proc/${processId}/status`, "utf8"));
  return Number(size?.[1]) / 1024;
}
