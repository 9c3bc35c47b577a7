// Measures what must stay fast, on the built pages and a service of its own.
// npm run bench             everything in bench/
// npm run bench -- ground   only bench/ground.bench.ts
import {
  ensureBridge,
  ensureBuilt,
  ensureDatabase,
  ensureGenerated,
  ensurePackages,
  ensureService,
  runToEnd,
} from "./run.mjs";

await ensurePackages();
await ensureDatabase();
await ensureGenerated();
await ensureBridge();
await ensureBuilt();
await ensureService();
runToEnd(process.execPath, ["--import", "tsx", "bench/main.ts", ...process.argv.slice(2)]);
