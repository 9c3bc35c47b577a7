import { useAtomValue } from "jotai";
import { useEffect, useState } from "react";
import { useSession } from "@/client/core/session/session";
import { accountSwitchAtom, clearAccountSwitch } from "@/client/core/storage/account-switch";
import { systemClock } from "@/shared/clock";
import "./account-switch-overlay.css";

const FADE_MS = 200;
/** A switch that takes longer has failed: the window is given back. */
const GIVE_UP_MS = 10_000;

/** Covers the window from the choice of another account until that account's page is there. */
export function AccountSwitchOverlay() {
  const marker = useAtomValue(accountSwitchAtom);
  const { user } = useSession();
  // The page painted it before start-up, when it reloaded into the account.
  const [painted] = useState(() => document.getElementById("account-switch-overlay"));
  const hasArrived = Boolean(marker?.reloading && user && (!marker.userId || marker.userId === user.id));

  useEffect(() => {
    if (!marker) {
      painted?.remove();
      return undefined;
    }
    if (hasArrived) painted?.setAttribute("data-hidden", "");
    const waitMs = hasArrived ? FADE_MS : marker.startedAt + GIVE_UP_MS - systemClock.now();
    const timer = setTimeout(clearAccountSwitch, waitMs);
    return () => clearTimeout(timer);
  }, [marker, hasArrived, painted]);

  if (!marker || painted?.isConnected) return null;
  return (
    <div role="status" className="account-switch-overlay" data-hidden={hasArrived || undefined}>
      <div aria-hidden className="account-switch-overlay-logo" />
      <div className="account-switch-overlay-title">
        {marker.organizationName ? `Switching to ${marker.organizationName}` : "Switching account"}
      </div>
      {marker.email && <div className="account-switch-overlay-email">{marker.email}</div>}
    </div>
  );
}
