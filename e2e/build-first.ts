import { ensureBuilt, ensureGenerated, ensureService } from "@/tools/run.mjs";
import { World } from "./world";

/** Whoever starts a single walk meets the sources as they are, not what was built last. */
export default async function buildFirst(): Promise<() => Promise<void>> {
  await ensureGenerated();
  await ensureBuilt();
  await ensureService();
  return World.sow();
}
