/*
 * Lists the accounts signed in to this client and moves the window between them. Switching and
 * adding first pass the guards, which may end a recording or computer use; signing out doesn't. On
 * the desktop the host changes the account and loads the windows anew, while in a browser the
 * service changes the session and the page then reloads itself. A switch is marked before the
 * request goes out, so each failure has to clear that mark again.
 */
import { useQuery } from "@tanstack/react-query";
import { useRouter } from "@tanstack/react-router";
import { buildLoginUrl } from "@/client/core/accounts/login-url";
import { reloadIntoAccount } from "@/client/core/accounts/reload-into-account";
import {
  accountOfHost,
  accountOfService,
  type SessionAccount,
  withCurrentUser,
} from "@/client/core/accounts/session-account";
import { apiClient } from "@/client/core/api/api-client";
import { useApiQuery } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { useSession } from "@/client/core/session/session";
import { clearPersistedUser, clearUser } from "@/client/core/session/user-identity";
import {
  type AccountSwitchTarget,
  beginAccountSwitch,
  broadcastAccountSwitch,
  broadcastSignOut,
  clearAccountSwitch,
} from "@/client/core/storage/account-switch";
import { forgetWaitingWords, forgetWords } from "@/client/core/storage/waiting-words";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { MINUTE_MS } from "@/shared/durations";
import { env } from "@/shared/env/page-env";
import { useSwitchGuards } from "./use-switch-guards";

const FRESH_MS = MINUTE_MS;

interface SwitchOptions {
  /** Opens the current page as the other account. */
  readonly stay?: boolean;
  /**
   * Wins over `stay` when both are given.
   */
  readonly route?: string;
}

/** The accounts signed in to this client, and the ways between them. Failures are shown to the user here. */
export function useAccountSessions({ enabled = true }: { readonly enabled?: boolean } = {}) {
  const { signOut } = useSession();
  const sessions = useSignedInAccounts(enabled);
  const maySwitch = useSwitchGuards();
  const router = useRouter();

  // With `stay` on "/usage?tab=1" that address is the next route, and the tabs aren't restored.
  // With neither option the route is null: tabs are restored, and a browser opens "/".
  const switchTo = async (userId: string, { stay = false, route }: SwitchOptions = {}) => {
    const account = sessions.find((session) => session.userId === userId);
    // Nothing is marked yet, so a refusal leaves no trace of the switch.
    if (!(await maySwitch(account?.organizationName))) return;
    // `account` is undefined while the list isn't read or doesn't hold the id; the target then has
    // the id only.
    const target = { ...account, userId };
    const nextRoute = route ?? (stay ? router.state.location.href : null);
    const preserveRoute = nextRoute !== null;
    // Marked before the request, so that the window is covered while the answer is awaited.
    beginAccountSwitch({ ...target, restoreTabs: !preserveRoute }, { preserveRoute });
    const switching = isDesktopApp()
      ? switchHost(userId, nextRoute)
      : switchBrowser(target, nextRoute ?? "/");
    // Without an answer the window is given back, too.
    const failure = await switching.catch((error: unknown) => error);
    // Success needs nothing more here, as the window is about to reload.
    if (!failure) return;
    clearAccountSwitch({ clearRoute: true });
    showErrorToast(failure);
  };

  const addAccount = async ({ returnTo = `${location.origin}/` }: { readonly returnTo?: string } = {}) => {
    if (!(await maySwitch(undefined))) return;
    const address = buildLoginUrl(returnTo, null, { addAccount: true });
    if (isDesktopApp()) {
      appBridge.send("begin-add-account");
      window.open(address, "_blank", "noopener,noreferrer");
      return;
    }
    // In a browser this very page goes to the login, so the user is cleared first and the address
    // changed only when that is done.
    await clearUser({ isComingBack: true });
    location.assign(address);
  };

  const signOutCurrent = async () => {
    if (isDesktopApp()) {
      // To the windows it looks like any switch, which would keep them.
      forgetWords();
      const answer = await appBridge.invoke("sign-out-current-account");
      // With another account left, the host loads every window anew.
      if (!answer?.nextUserId) await signOut();
      return;
    }
    // A request that throws is brought into the shape of a refused one, so that the check below
    // covers both and the user stays signed in.
    const { data, error } = await apiClient
      .POST("/auth/logout", { body: { scope: "current" } })
      .catch((error: Error) => ({ data: undefined, error }));
    if (!data) return void showErrorToast(error);
    clearPersistedUser();
    // The service names the account that takes over, if another one is signed in.
    const next = data.data?.active_session;
    // The last account is gone: the words still waiting are dropped as well, and the page leaves
    // for the base address.
    if (!next) {
      forgetWaitingWords();
      broadcastSignOut();
      return location.assign(env.BASE_URL);
    }
    const target = accountOfService(next);
    broadcastAccountSwitch(target);
    reloadIntoAccount({ route: "/", target: { ...target, restoreTabs: true } });
  };

  return { sessions, switchTo, addAccount, signOutCurrent };
}

/** Answers what went wrong, or nothing. The host loads every window anew once it has switched. */
async function switchHost(userId: string, route: string | null): Promise<unknown> {
  const isSwitched = await appBridge.invoke("switch-account", { userId, route });
  return isSwitched ? undefined : "That account is no longer signed in";
}

/**
 * The stored user is cleared only after the service has changed the session, so a refusal leaves
 * the current account as it was. A request that throws is caught in `switchTo`.
 */
async function switchBrowser(target: AccountSwitchTarget, route: string): Promise<unknown> {
  const { error } = await apiClient.POST("/auth/sessions/activate", { body: { user_id: target.userId } });
  if (error) return error;
  clearPersistedUser({ isComingBack: true });
  broadcastAccountSwitch(target);
  reloadIntoAccount({ route });
  return undefined;
}

/** The host keeps the accounts of the desktop client, the service those of a browser. */
function useSignedInAccounts(enabled: boolean): readonly SessionAccount[] {
  const { user } = useSession();
  const isEnabled = enabled && user !== null;
  // The user's id is part of the key, so that one account's list isn't shown from the cache to the
  // next.
  const ofHost = useQuery({
    queryKey: ["desktop-accounts", user?.id],
    queryFn: () => appBridge.invoke("get-accounts"),
    enabled: isEnabled && isDesktopApp(),
    staleTime: FRESH_MS,
  });
  const ofService = useApiQuery("get", "/auth/sessions", undefined, {
    enabled: isEnabled && !isDesktopApp(),
    staleTime: FRESH_MS,
  });
  // Only one of the two queries is enabled, and the other has no data, so the chain ends with the
  // list of this client, or with an empty one before it is read.
  const accounts = ofHost.data?.map(accountOfHost) ?? ofService.data?.data.map(accountOfService) ?? [];
  return user ? accounts.map((account) => withCurrentUser(account, user)) : accounts;
}
