import { prepareChecks } from "./contract/contract";
import { isDiskFull } from "./files/disk-room";
import { watchStalls } from "./long-work/watch-stalls";
import { organizations } from "./records/organizations";
import { fullName } from "./records/people";
import { type RunningService, startService } from "./service";
import { findSignInChoices } from "./sessions/sign-in-choices";
import { readSettings, SettingsError } from "./settings";
import { prepareReading } from "./speech/read-recording";

/** Whoever comes first has got the page by then, and nobody has dictated yet. */
const PREPARING_DELAY_MS = 3000;

try {
  const service = await startService(readSettings(process.argv.slice(2)));
  console.log(greeting(service));
  watchStalls();
  prepareChecks();
  // Work that nobody waits for any more may fail: the others go on.
  process.on("unhandledRejection", (reason) => console.error("Something failed unseen", reason));
  process.on("uncaughtException", (error) => {
    console.error("Something failed unseen", error);
    // Nothing of it was stored, and there may be room again in a moment. Whatever else fails here leaves who knows what.
    if (!isDiskFull(error)) process.exit(1);
  });
  setTimeout(prepareReading, PREPARING_DELAY_MS).unref();
  let isStopping = false;
  for (const signal of ["SIGINT", "SIGTERM"]) {
    process.on(signal, async () => {
      if (isStopping) return;
      isStopping = true;
      await service.stop().catch((error) => console.error("Not everything could be put away", error));
      process.exit(0);
    });
  }
} catch (error) {
  console.error(error instanceof SettingsError ? `\n${error.message}` : error);
  process.exit(1);
}

function greeting({ address, store }: RunningService): string {
  const accounts = findSignInChoices(store).flatMap(({ organizationId, people }) => [
    `  ${organizations(store).get(organizationId)?.name}`,
    ...people.map((person) => {
      const state = person.onboarding_completed_at ? person.role : `${person.role}, not onboarded`;
      return `    ${(fullName(person) ?? "").padEnd(20)} ${state}`;
    }),
  ]);
  return `
Korvel runs at ${address}
Trial desk:    ${address}/trial-desk

Sign in as one of these, without a password:
${accounts.join("\n")}

Ctrl+C ends it.`;
}
