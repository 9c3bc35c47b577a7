// Starts Korvel on this machine: packages, generated types, pages, then the local service.
// Flags go to the service: --port N, --data FOLDER, --fresh. --dev serves the pages from source.
import { ensureBuilt, ensureGenerated, ensurePackages, runToEnd } from "./run.mjs";

const args = process.argv.slice(2);

await ensurePackages();
ensureGenerated();
if (!args.includes("--dev")) ensureBuilt();
runToEnd(process.execPath, ["--import", "tsx", "service/main.ts", ...args]);
