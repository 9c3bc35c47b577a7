import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { Button } from "@/client/kit/buttons/button";

/** Stands for a part of an answer that this version can't show. */
export function UnsupportedResponseNotice() {
  return (
    <div className="flex w-fit max-w-full items-baseline gap-2 rounded-lg border border-border bg-elevation-2 px-3 py-2 text-sm">
      <span aria-hidden className="size-2 shrink-0 rounded-full bg-destructive" />
      <p>
        Korvel returned a response that is not supported by your app version.{" "}
        <Button
          variant="link"
          size="fitContent"
          className="inline text-sm"
          analyticsId="check-for-updates-in-chat"
          onClick={checkForUpdates}
        >
          Check for updates.
        </Button>
      </p>
    </div>
  );
}

/** A browser has the newest version whenever it loads the page. */
function checkForUpdates(): void {
  if (isDesktopApp()) appBridge.send("check-for-updates");
  else window.location.reload();
}
