/*
 * Takes an address typed by hand and sends it to the desktop host as a simulated deep link. In a
 * browser the form stays visible but locked, with a line that says why.
 */
import { type FormEvent, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import { DebugSection } from "./debug-section";

const FIELD_ID = "deeplink";

/** Opens an address as if the system had handed it to the desktop client. */
export function DeepLinkForm() {
  const [deeplink, setDeeplink] = useState("");
  const canOpen = isDesktopApp();
  const submit = (event: FormEvent) => {
    // Keeps the browser from submitting the form itself, which would reload the page.
    event.preventDefault();
    // An empty field sends nothing. Other text goes out as typed, without a check here.
    if (deeplink) appBridge.send("dev:simulate-deeplink", { deeplink });
  };
  return (
    <DebugSection title="Simulate deeplink">
      <form onSubmit={submit} className="flex w-full items-center gap-2">
        <Input
          id={FIELD_ID}
          size="sm"
          className="flex-1"
          aria-label="Deep link"
          disabled={!canOpen}
          value={deeplink}
          onChange={({ target }) => setDeeplink(target.value)}
        />
        <Button type="submit" variant="outline" size="sm" disabled={!canOpen}>
          Submit
        </Button>
      </form>
      {!canOpen && <p className="text-secondary-foreground text-xs">Only the desktop client opens these.</p>}
    </DebugSection>
  );
}
