import { type Figure, median } from "./figure";
import { type Heavy, heavyWork, prepareHeavyWork } from "./heavy-requests";
import { bytesOf, type Office, openOffice } from "./office";

const QUIET_ROUNDS = 60;
/** What a heavy request began may go on after its answer. */
const AFTERMATH_MS = 1500;

const SMALL_REQUEST = "/users/me";
const LONGER_MS = 100;
const MEMORY_MB = 1000;

/** How long a colleague's small request takes while somebody sends the most that the service accepts. */
export default async function measureOthersWait(): Promise<Figure[]> {
  const office = await openOffice(prepareHeavyWork);
  const quiet: number[] = [];
  for (let round = 0; round < QUIET_ROUNDS; round++) quiet.push(await office.ask(SMALL_REQUEST));
  const usual = median(quiet);
  const figures: Figure[] = [];
  let mostHeld = 0;
  try {
    for (const { what, send } of heavyWork) {
      const slowest = await slowestWhile(office, () => send(office));
      mostHeld = Math.max(mostHeld, bytesOf(office.world.processId).held);
      figures.push(
        { what, value: slowest / usual, unit: "×" },
        { what: "  longer than usual", value: slowest - usual, unit: "ms", limit: LONGER_MS },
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
    await office.world.remove();
  }
}

async function slowestWhile(office: Office<Heavy>, work: () => Promise<unknown>): Promise<number> {
  let isOver = false;
  const end = work()
    .then(() => new Promise((resolve) => setTimeout(resolve, AFTERMATH_MS)))
    .finally(() => {
      isOver = true;
    });
  let slowest = 0;
  while (!isOver) {
    const started = performance.now();
    // After a long stall the service hangs up on whoever has waited: people ask again.
    while (!(await office.ask(SMALL_REQUEST).catch(() => undefined)));
    slowest = Math.max(slowest, performance.now() - started);
  }
  await end;
  return slowest;
}
