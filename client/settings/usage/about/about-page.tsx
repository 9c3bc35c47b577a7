/*
 * Shows the version, a link to the licenses and a button that starts the credits over the page.
 * The button first asks the desktop host for a picture of the window, and only its outcome decides
 * whether the credits open. They get the picture, or null if there is none, and stay until they
 * call onClose.
 */
import { useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { env } from "@/shared/env/page-env";
import { CreditsEasterEgg } from "./credits/credits-easter-egg";
import type { Screenshot } from "./credits/play-credits";

/**
 * Shared by the link and the button, so that both look alike.
 */
const SMALL_LINK = "text-muted-foreground text-xs underline underline-offset-4 hover:text-foreground";

/** Which Korvel this is, and what it is built with. */
export function AboutPage() {
  usePageTitle("About");
  // Has two kinds of nothing: null means the credits are closed, while an object whose screenshot
  // is null means they are open without a picture.
  const [credits, setCredits] = useState<{ readonly screenshot: Screenshot | null } | null>(null);
  const { run } = useOneAtATime();

  const openCredits = () =>
    run(async () => {
      try {
        // Comes before the state is set, as the credits would otherwise be in their own picture.
        // An empty answer still opens them; an error other than a timeout leaves them closed.
        const bytes = await appBridge.invoke("capture-screenshot");
        setCredits({ screenshot: bytes ? new Uint8Array(bytes) : null });
      } catch (error) {
        // The host has logged why. A window that gives no picture in time is still there to show the credits.
        if (error instanceof Error && error.name === "TimeoutError") setCredits({ screenshot: null });
      }
    });

  return (
    <SettingsPage className="flex flex-col *:last:my-auto">
      <section className="flex flex-col items-center self-center text-center">
        <LogoMark className="size-20 text-foreground" />
        <h2 className="mt-5 font-bold text-2xl">Korvel</h2>
        <p className="mt-1 text-muted-foreground text-sm">Version {env.VERSION}</p>
        <div className="mt-6 flex flex-col items-center gap-2">
          <ExternalLink
            href={`${env.KORVEL_WEB_BASE_URL}/open-source-licenses.txt`}
            className={SMALL_LINK}
            analyticsId="about-open-source-licenses"
            analyticsCategory="settings"
          >
            Open source licenses
          </ExternalLink>
          <Button
            variant="link"
            size="fitContent"
            className={SMALL_LINK}
            analyticsId="about-credits"
            analyticsCategory="settings"
            onClick={() => void openCredits()}
          >
            Credits
          </Button>
        </div>
      </section>
      {credits && <CreditsEasterEgg {...credits} onClose={() => setCredits(null)} />}
    </SettingsPage>
  );
}
