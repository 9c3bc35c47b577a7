// Starts Korvel on this machine: packages, generated types, pages, then the local service, which takes the options.
import { ensureBuilt, ensureDatabase, ensureGenerated, ensurePackages, runToEnd } from "./run.mjs";

const HELP = `npm start -- [options]

  --port N       the port of the service, 4600 unless given; it takes the next one too
  --data FOLDER  where it keeps everything, "data" unless given
  --fresh        forgets what is there and begins anew
  --dev          serves the pages from source, with the gallery of all controls at /gallery
  --help         lists these options`;

const args = process.argv.slice(2);
if (args.includes("--help")) {
  console.log(HELP);
  process.exit(0);
}

await ensurePackages();
const database = ensureDatabase();
await ensureGenerated();
if (!args.includes("--dev")) await ensureBuilt();
await database;
runToEnd(process.execPath, ["--import", "tsx", "service/main.ts", ...args]);
