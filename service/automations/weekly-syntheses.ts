import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { type FolderRecord, folders } from "../records/folders";
import { people } from "../records/people";
import { canChange } from "../rights/levels";
import { synthesizeFolder } from "./synthesize-folder";

const LOOK_EVERY_MS = 5 * MINUTE_MS;
/** On this machine's clock: before people come to work. */
const MONDAY_HOUR = 6;
const MONDAY = 1;

/** Draws folders together every Monday morning, or as soon as the service runs again. Answers what ends it. */
export function watchWeeklySyntheses(service: ServiceContext): () => void {
  runDueSyntheses(service);
  const timer = setInterval(() => runDueSyntheses(service), LOOK_EVERY_MS);
  return () => clearInterval(timer);
}

export function runDueSyntheses(service: ServiceContext): void {
  const { store, clock } = service;
  const monday = lastMondayMorning(new Date(clock.now())).toISOString();
  for (const folder of folders(store).list()) {
    if (!isDue(folder, monday)) continue;
    // In the name of whoever has asked for it, for as long as they may change the folder.
    const person = people(store).get(folder.synthesis_auto_enabled_by ?? "");
    if (!person || !canChange(store, person, folder)) continue;
    try {
      synthesizeFolder(service, folder, person);
    } catch (error) {
      // The others come all the same, and this one is tried again.
      console.error(`${folder.id} can't be drawn together`, error);
    }
  }
}

function isDue({ synthesis_auto_enabled_at: enabledAt, synthesized_at = "" }: FolderRecord, monday: string) {
  return enabledAt !== null && enabledAt < monday && synthesized_at < monday;
}

function lastMondayMorning(now: Date): Date {
  const morning = new Date(now);
  morning.setHours(MONDAY_HOUR, 0, 0, 0);
  morning.setDate(now.getDate() - ((now.getDay() - MONDAY + 7) % 7));
  if (morning > now) morning.setDate(morning.getDate() - 7);
  return morning;
}
