// Joins the service and its packages into one file, which starts in a third of the time.
import { mkdirSync, renameSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { pathToFileURL } from "node:url";
import { build, runnerImport } from "vite";
import { root, serviceFile } from "./run.mjs";

const settings = { root, configFile: false, logLevel: "warn", resolve: { alias: { "@": root } } };
const { module: contract } = await runnerImport(join(root, "service/contract/write-checks.ts"), settings);
const WRITTEN_CHECKS = "\0written-checks.cjs";

const { output } = await build({
  ...settings,
  plugins: [
    {
      name: "korvel:written-checks",
      enforce: "pre",
      resolveId: (id) => (id === "./written-checks" ? WRITTEN_CHECKS : undefined),
      load: (id) => (id === WRITTEN_CHECKS ? contract.writeChecks() : undefined),
    },
    {
      name: "korvel:own-places",
      // The service finds the contract, the pages and the fonts from where its sources lie.
      transform: (code, file) =>
        code.replaceAll("import.meta.url", JSON.stringify(pathToFileURL(file.split("?")[0]).href)),
    },
  ],
  // What is native or seldom needed, and what only pages from source need, is loaded from its package.
  ssr: {
    noExternal: true,
    external: ["better-sqlite3", "@lydell/node-pty", "@modelcontextprotocol/sdk", "vite", "werift"],
  },
  build: {
    write: false,
    target: "node20",
    ssr: join(root, "service/main.ts"),
    rolldownOptions: { output: { codeSplitting: false } },
  },
});

// Put in place at once, since others may be starting the last one.
const written = `${serviceFile}.${process.pid}`;
mkdirSync(dirname(serviceFile), { recursive: true });
writeFileSync(written, output[0].code);
renameSync(written, serviceFile);
