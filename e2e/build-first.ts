import { ensureBuilt, ensureGenerated, ensureService } from "@/tools/run.mjs";

/** Whoever starts a single walk meets the sources as they are, not what was built last. */
export default function buildFirst(): void {
  ensureGenerated();
  ensureBuilt();
  ensureService();
}
