/*
 * Keeps the window's session in step with the service, the host and the other tabs. The user lives
 * in the query for /users/me, which starts from the stored user and is read again through
 * refetchUser on the first check, on retries and after a sign-in. When the user changes, layout
 * effects publish the session and handle a change of person, and a later effect stores the user
 * and informs the other tabs and the host. Sign-outs from views, from the host and from refused
 * requests meet in one signOut, which differs just in its options.
 */
import { useNavigate } from "@tanstack/react-router";
import { useSetAtom } from "jotai";
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import type { ApiError, CurrentUser } from "@/api/types";
import { reloadIntoAccount } from "@/client/core/accounts/reload-into-account";
import { getErrorMessage, isAccountDisabledError, type RequestFailure } from "@/client/core/api/api-error";
import { useAppEvent } from "@/client/core/api/app-events";
import { getSocketCredential } from "@/client/core/api/credentials";
import { useApiQuery } from "@/client/core/api/queries";
import { followServiceReturn, isServiceAway } from "@/client/core/api/service-return";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { isDesktopApp } from "@/client/core/device/device";
import { broadcastAccountSwitch, followAccountSwitch } from "@/client/core/storage/account-switch";
import { USER_KEY } from "@/client/core/storage/keys";
import { setStorageItem } from "@/client/core/storage/page-storage";
import { bringWordsBack } from "@/client/core/storage/waiting-words";
import type { AccountSwitch } from "@/shared/bridge/payloads/accounts";
import { sessionAtom, storedUser } from "./session";
import { signOutOnce } from "./sign-out";
import { switchTarget } from "./switch-target";
import { useFreshSession } from "./use-fresh-session";
import { useRefusedSession } from "./use-refused-session";
import { clearPersistedUser, identifyUser } from "./user-identity";

const RETRY_INTERVAL_MS = 15_000;

interface SignOutOptions {
  readonly notifyMain?: boolean;
  readonly isSessionOver?: boolean;
  readonly cause?: ApiError | undefined;
}

/** Finds out who is signed in and tells every view. Stands once in a window, inside its router. */
export function SessionLoader({ isMainWindow }: { readonly isMainWindow: boolean }) {
  const navigate = useNavigate();
  const publish = useSetAtom(sessionAtom);
  // Disabled, the query doesn't fetch by itself; refetch is what starts a request. A failed one
  // keeps the data, so a stored user stays signed in without a network.
  const { data, isFetching, refetch } = useApiQuery("get", "/users/me", {}, { enabled: false, initialData });
  const user = data?.data ?? null;

  // A desktop window with neither a stored user nor a socket credential counts as checked from the
  // start, and is signed out at once without a request. Otherwise isLoading holds until the first
  // check has ended, even before the fetch begins.
  const [isChecked, setIsChecked] = useState(() => !maySessionExist(user));
  const [failure, setFailure] = useState<RequestFailure | null>(null);
  const isLoading = isFetching || !isChecked;
  const isSessionUnreachable = user === null && failure !== null && isServiceAway(failure);
  const disabledNotice = user === null && isAccountDisabledError(failure) ? getErrorMessage(failure) : null;

  const refetchUser = async () => {
    // The query forgets its error when it tries again; the window stays unreachable until it succeeds.
    const { error } = await refetch({ cancelRefetch: false });
    setFailure(error);
  };

  const signOut = ({ notifyMain = true, isSessionOver = false, cause }: SignOutOptions = {}) => {
    // Kept before the user is cleared, because disabledNotice is read from the failure once user
    // is null.
    if (cause && isAccountDisabledError(cause)) setFailure(cause);
    const leave = () => navigate({ to: "/" });
    // A call made while another sign-out runs gets that one's promise, and its own options are
    // dropped.
    return signOutOnce({ hasUser: user !== null, notifyMain, isSessionOver, cause, leave });
  };

  // The published signOut closes over user, so it has to be published again when the user changes.
  // An old one would go by the wrong hasUser.
  const publishSession = useEffectEvent(() =>
    publish({ user, signOut, refetchUser, isLoading, isSessionUnreachable, disabledNotice }),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what views read of a session.
  useLayoutEffect(publishSession, [user, isLoading, isSessionUnreachable, disabledNotice]);

  const checkSession = useEffectEvent(() => {
    if (!isChecked) refetchUser().finally(() => setIsChecked(true));
  });
  useEffect(checkSession, []);

  // What this window holds was read for the person it opened with. Another one gets a window of their own.
  const shownUser = useRef(user);
  useLayoutEffect(() => {
    const before = shownUser.current;
    // Null is remembered too: ana, then null, then ben counts as a sign-in and brings words back,
    // while ana followed directly by ben is a switch.
    shownUser.current = user;
    if (!user) return;
    if (before && before.id !== user.id) followAccountSwitch(switchTarget(user));
    else bringWordsBack(user.id);
  }, [user]);

  useEffect(() => {
    // Read before the next line overwrites it; afterwards the ids would match and no other tab
    // would hear of the sign-in.
    const stored = storedUser();
    setStorageItem({ key: USER_KEY, value: user });
    // The first tab that hears of a sign-in tells the others.
    if (user && user.id !== stored?.id) broadcastAccountSwitch(switchTarget(user));
    if (isMainWindow) appBridge.send("user-loaded", user);
    if (user) identifyUser(user);
  }, [user, isMainWindow]);

  const retry = useEffectEvent(() => void refetchUser());
  const logUnreachable = useEffectEvent(() =>
    appBridge.logger.warn("Session check could not reach the API", {
      error_name: failure instanceof Error ? failure.name : undefined,
      error_message: failure instanceof Error ? failure.message : undefined,
      navigator_online: navigator.onLine,
    }),
  );
  // Depends on the flag and not on the failure, so repeated failures neither restart the interval
  // nor log again.
  useEffect(() => {
    if (!isSessionUnreachable) return;
    logUnreachable();
    const timer = setInterval(() => retry(), RETRY_INTERVAL_MS);
    const onOnline = () => retry();
    window.addEventListener("online", onOnline);
    return () => {
      clearInterval(timer);
      window.removeEventListener("online", onOnline);
    };
  }, [isSessionUnreachable]);

  useEffect(followServiceReturn, []);
  useAppEvent("service-returned", () => {
    if (isSessionUnreachable) void refetchUser();
  });

  useFreshSession();
  useRefusedSession(user, (cause) => signOut({ isSessionOver: true, cause }));
  // The host knows already, and telling it again would echo its own order.
  useBridgeEvent("sign-out", (cause) => signOut({ notifyMain: false, cause }));
  useBridgeEvent("auth-callback", () => refetchUser());
  useBridgeEvent("account-switched", (change) => enterAccount(change, isMainWindow));

  return null;
}

function initialData(): { data: CurrentUser } | undefined {
  const user = storedUser();
  return user ? { data: user } : undefined;
}

/** A browser's session cookie can't be seen from here: only the service knows. */
function maySessionExist(storedUser: CurrentUser | null): boolean {
  return storedUser !== null || !isDesktopApp() || getSocketCredential() !== null;
}

/** Secondary windows have no routes to keep. */
function enterAccount({ route, account }: AccountSwitch, isMainWindow: boolean): void {
  clearPersistedUser({ isComingBack: true });
  // A main window given /canvases opens there with restoreTabs false. A secondary window, or a
  // main one without a route, opens at / with restoreTabs true.
  const keptRoute = isMainWindow ? route : null;
  reloadIntoAccount({
    route: keptRoute ?? "/",
    target: account ? { ...account, restoreTabs: keptRoute === null } : undefined,
  });
}
