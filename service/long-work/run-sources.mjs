import { fileURLToPath } from "node:url";
import { register } from "tsx/esm/api";

/** Lets a program run the sources as they are, whichever folder the service was started from. */
export function runSources() {
  register({ tsconfig: fileURLToPath(new URL("../../tsconfig.json", import.meta.url)) });
}
