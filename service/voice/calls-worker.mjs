// The sources run as they are here too, whether the service itself was joined into one file or not.
import { register } from "tsx/esm/api";

register();
await import("./calls-worker.ts");
