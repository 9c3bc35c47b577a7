/*
 * Compares the slowest small request of a quiet spell with the slowest during each heavy request.
 * The small requests come from a worker thread, so this thread's own work on the heavy ones
 * doesn't delay them. Worker and main thread take turns by messages: "begin" is acknowledged, and
 * "end" is answered with the slowest time.
 */
import { once } from "node:events";
import { setTimeout as wait } from "node:timers/promises";
import { Worker } from "node:worker_threads";
import type { Figure } from "./figure";
import { heavyWork, prepareHeavyWork } from "./heavy-requests";
import { bytesOf, openOffice } from "./office";

const WARM_UP_MS = 1000;
const QUIET_MS = 3000;
/** What a heavy request began may go on after its answer. */
const AFTERMATH_MS = 1000;

const LONGER_MS = 100;
const MEMORY_MB = 1000;

/** How much longer a colleague's small request takes while somebody sends the most that the service accepts. */
export default async function measureOthersWait(): Promise<Figure[]> {
  const office = await openOffice(prepareHeavyWork);
  const colleague = new Worker(new URL("small-requests.mjs", import.meta.url), {
    execArgv: [],
    workerData: { address: `${office.world.address}/api/users/me`, token: office.token },
  });
  const slowestWhile = async (work: () => Promise<unknown>): Promise<number> => {
    colleague.postMessage("begin");
    // The work starts only after the worker has answered, so its whole length is covered.
    await once(colleague, "message");
    await work();
    colleague.postMessage("end");
    const [slowest] = await once(colleague, "message");
    return slowest;
  };

  const figures: Figure[] = [];
  let mostHeld = 0;
  try {
    await wait(WARM_UP_MS);
    // The base for all later figures. With 4 ms here and 12 ms under a heavy request, the figures
    // are 3 × and 8 ms.
    const quiet = await slowestWhile(() => wait(QUIET_MS));
    for (const { what, send } of heavyWork) {
      const slowest = await slowestWhile(async () => {
        await send(office);
        await wait(AFTERMATH_MS);
      });
      // Read after each request's aftermath, so this is the highest of these readings, not of
      // every moment between them.
      mostHeld = Math.max(mostHeld, bytesOf(office.world.processId).held);
      figures.push(
        { what, value: slowest / quiet, unit: "×" },
        { what: "  longer than on a quiet service", value: slowest - quiet, unit: "ms", limit: LONGER_MS },
      );
    }
    // The service's own log says which work it was.
    for (const [stall] of office.world.output.matchAll(/The service stood still.*/g))
      console.log(`  ${stall}`);
    return [
      ...figures,
      { what: "the most memory held", value: mostHeld / 2 ** 20, unit: "MB", limit: MEMORY_MB },
    ];
  } finally {
    await colleague.terminate();
    await office.world.remove();
  }
}
