// The sources run as they are here too, whether the service itself was joined into one file or not.
import { runSources } from "./run-sources.mjs";

runSources();
await import("./worker.ts");
