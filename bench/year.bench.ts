import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { newFile, storeFile } from "../service/files/files";
import { addPlace } from "../service/records/file-places";
import { LAUNCH_PLAN } from "../service/seeds/library";
import { type RunningService, startService } from "../service/service";
import { sessionCookie } from "../service/sessions/cookie";
import { signInBrowser } from "../service/sessions/sessions";
import { type Figure, median } from "./figure";
import { makeYear } from "./year";

const ROUNDS = 60;
/** Making the year leaves much to be collected, which would count as an answer's time. */
const SETTLE_MS = 2000;

/** What a year of thirty people's work costs, each as a multiple of the same with the seeds alone. */
export default async function measureYear(): Promise<Figure[]> {
  const dataFolder = await mkdtemp(join(tmpdir(), "korvel-year-"));
  const service = await startService({ port: 0, dataFolder, fresh: false, development: false });
  try {
    const before = await measure(service, [colleaguesFile(service)]);
    const year = makeYear(service);
    await wait(SETTLE_MS);
    const after = await measure(service, Object.values(year.files));
    const times = (key: keyof typeof before) => after[key] / before[key];
    return [
      { what: "opening a colleague's file", value: times("file"), unit: "×", limit: 15 },
      { what: "a list of 50 canvases", value: times("canvases"), unit: "×", limit: 10 },
      { what: "the canvases opened last", value: times("recents"), unit: "×", limit: 10 },
    ];
  } finally {
    await service.stop();
    await rm(dataFolder, { recursive: true, force: true });
  }
}

async function measure(service: RunningService, fileIds: readonly string[]) {
  const cookie =
    sessionCookie(service, signInBrowser(service, "user_ana", undefined, false)).split(";")[0] ?? "";
  const millisecondsFor = async (paths: readonly string[]) => {
    const times: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const started = performance.now();
      const answer = await fetch(`${service.address}/api${paths[round % paths.length]}`, {
        headers: { cookie },
      });
      await answer.arrayBuffer();
      if (!answer.ok) throw new Error(`${answer.url} answered ${answer.status}`);
      times.push(performance.now() - started);
    }
    return median(times);
  };
  return {
    file: await millisecondsFor(fileIds.map((id) => `/files/${id}/view?redirect=false`)),
    canvases: await millisecondsFor(["/canvas/?size=50"]),
    recents: await millisecondsFor(["/canvas/?size=50&view=recently_viewed"]),
  };
}

function colleaguesFile(service: RunningService): string {
  const owner = { organization_id: "org_northwind", owner_id: "user_ben", size: 0 };
  const file = newFile(service, { ...owner, filename: "plan.txt", content_type: "text/plain" });
  const { id } = storeFile(service, file, "Two days");
  addPlace(service.store, id, { kind: "text", id: LAUNCH_PLAN });
  return id;
}
