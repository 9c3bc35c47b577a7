/*
 * Renders two debug buttons that announce a made-up web update to the window through appEvents.
 * Local state remembers what was announced last, so each button flips one field and each event
 * carries both.
 */
import { useState } from "react";
import { type AppEvents, appEvents } from "@/client/core/api/app-events";
import { Button } from "@/client/kit/buttons/button";
import { env } from "@/shared/env/page-env";
import { DebugSection } from "./debug-section";

type SimulatedUpdate = AppEvents["web-update-simulation"];

/** Lets the window believe that the service hands out a newer build. */
export function WebUpdateSimulator() {
  // Mounting announces nothing: the first event goes out with the first click.
  const [update, setUpdate] = useState<SimulatedUpdate>({
    availableVersion: null,
    isReleaseCandidate: false,
  });
  const { availableVersion, isReleaseCandidate } = update;
  // Emits the merged object and not just the change. Showing the update and then the badge thus
  // sends the version ending in "-local-test" again, now together with true for the release
  // candidate.
  const simulate = (change: Partial<SimulatedUpdate>) => {
    const next = { ...update, ...change };
    setUpdate(next);
    appEvents.emit("web-update-simulation", next);
  };
  return (
    <DebugSection title="Web update">
      <div className="flex flex-wrap gap-2">
        <Button
          variant="outline"
          size="sm"
          onClick={() =>
            simulate({ availableVersion: availableVersion ? null : `${env.VERSION}-local-test` })
          }
        >
          {availableVersion ? "Hide web update" : "Show web update"}
        </Button>
        <Button
          variant="outline"
          size="sm"
          onClick={() => simulate({ isReleaseCandidate: !isReleaseCandidate })}
        >
          {isReleaseCandidate ? "Hide RC badge" : "Show RC badge"}
        </Button>
      </div>
      <p className="text-secondary-foreground text-xs">
        Simulates the web update UI without making a version request.
      </p>
    </DebugSection>
  );
}
