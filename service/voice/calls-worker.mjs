// The sources run as they are here too, whether the service itself was joined into one file or not.
import { runSources } from "../long-work/run-sources.mjs";

runSources();
await import("./calls-worker.ts");
