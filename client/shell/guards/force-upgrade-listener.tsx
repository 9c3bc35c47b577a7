import { useNavigate } from "@tanstack/react-router";
import { useAppEvent } from "@/client/core/api/app-events";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";

/** Leads to the one page that still works once the service has refused this version, to a page or to the host. */
export function ForceUpgradeListener() {
  const navigate = useNavigate();
  const showUpgrade = () => void navigate({ to: "/force-upgrade", replace: true });
  useAppEvent("force-upgrade", showUpgrade);
  useBridgeEvent("force-upgrade", showUpgrade);
  return null;
}
