import { useSetAtom } from "jotai";
import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { isDesktopApp } from "@/client/core/device/device";
import { isFeaturesConfigOwnerWindow } from "@/client/core/features/features-config-loader";
import { useFeaturesConfig, useFeaturesVerifiedForUser } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { releaseChannelAtom } from "./release-channel";
import { useFollowServedChannel } from "./use-follow-served-channel";
import { useHostRcSelection } from "./use-host-rc-selection";
import { useStoredRcOptIn } from "./use-stored-rc-opt-in";

/**
 * Finds out which builds the signed-in person gets, and sees to it that they do. Stands once in a window. In the desktop
 * client the main window decides for all: the others ask the host, which asks the main window.
 */
export function ReleaseChannelProvider() {
  const { user, isLoading } = useSession();
  const userId = user?.id ?? null;
  const isOwner = isFeaturesConfigOwnerWindow();
  const isVerified = useFeaturesVerifiedForUser(userId);
  const { features } = useFeaturesConfig();
  const [storedOptIn, storeOptIn] = useStoredRcOptIn(userId);
  const hostSelection = useHostRcSelection(!isOwner, userId);

  const eligible = isOwner ? isVerified && features.client_rc === true : (hostSelection?.eligible ?? false);
  const optedIn = isOwner ? storedOptIn : (hostSelection?.optedIn ?? false);
  const effectiveRc = eligible && optedIn;

  const setChannel = useSetAtom(releaseChannelAtom);
  useEffect(() => {
    const setOptedIn = (optedIn: boolean) => {
      if (isOwner) storeOptIn(optedIn);
      else if (userId) appBridge.send("request-rc-channel-opt-in-change", { userId, optedIn });
    };
    setChannel({ eligible, optedIn, effectiveRc, setOptedIn });
  }, [eligible, optedIn, effectiveRc, isOwner, userId, storeOptIn, setChannel]);

  useBridgeEvent("rc-channel-opt-in-change-requested", (change) => {
    if (isOwner && change.userId === userId) storeOptIn(change.optedIn);
  });
  useEffect(() => {
    // Told that a page which has just loaded knows of no release candidates, the host would drop what it has downloaded.
    if (isOwner && userId && isVerified) {
      appBridge.send("set-rc-channel-opt-in", { userId, eligible, optedIn });
    }
  }, [isOwner, userId, isVerified, eligible, optedIn]);

  // While it isn't known who is signed in and what they may have, a reload could lead to the wrong build.
  const isKnown = userId ? isVerified : !isLoading;
  useFollowServedChannel({ isEnabled: !isDesktopApp() && isKnown, userId, isReleaseCandidate: effectiveRc });
  return null;
}
