import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { reloadForNewVersion } from "@/client/core/updates/reload-for-new-version";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { CenteredPage } from "@/client/shell/session/centered-page";
import { env } from "@/shared/env/page-env";

const TEXTS = {
  desktop: {
    action: "Update Now",
    idle: "The app will restart automatically after the update",
    pending: "Installing update...",
  },
  web: { action: "Reload now", idle: "Reload to use the latest version", pending: "Reloading..." },
};

/** All that a client too old for the service can still do. */
export function ForceUpgradePage() {
  usePageTitle("Update Required");
  const [isPending, setIsPending] = useState(false);
  const texts = isDesktopApp() ? TEXTS.desktop : TEXTS.web;
  useTryAgainAfterDialog(isPending, () => setIsPending(false));

  const update = () => {
    setIsPending(true);
    if (isDesktopApp()) appBridge.send("force-install-update");
    // From the start again: this address would only show the same page in the new version.
    else reloadForNewVersion(env.BASE_URL);
  };

  return (
    <CenteredPage>
      <h1 className="font-semibold text-xl tracking-tight">Update Required</h1>
      <p className="mt-2 text-balance text-secondary-foreground">
        Your current version ({env.VERSION}) is no longer supported. Please update to the latest version to
        continue using Korvel.
      </p>
      <Button
        className="mt-6 min-w-32"
        analyticsId="install-update"
        analyticsCategory="force-upgrade"
        disabled={isPending}
        aria-label={texts.action}
        onClick={update}
      >
        {isPending ? <Icon name="IconLoader" className="animate-spin" /> : texts.action}
      </Button>
      <p role="status" className="mt-3 text-muted-foreground text-sm">
        {isPending ? texts.pending : texts.idle}
      </p>
    </CenteredPage>
  );
}

/** Without an update on offer the host says so in a dialog of its own. Once that is closed the window has the focus again. */
function useTryAgainAfterDialog(isPending: boolean, onReturn: () => void): void {
  useEffect(() => {
    if (!isPending || !isDesktopApp()) return undefined;
    window.addEventListener("focus", onReturn);
    return () => window.removeEventListener("focus", onReturn);
  }, [isPending, onReturn]);
}
