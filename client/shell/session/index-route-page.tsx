import { useLocation } from "@tanstack/react-router";
import { useAtomValue } from "jotai";
import { Redirect } from "@/client/core/navigation/redirect";
import { useSession } from "@/client/core/session/session";
import { accountSwitchAtom } from "@/client/core/storage/account-switch";
import { FullPageLoader } from "./full-page-loader";
import { Landing } from "./landing";
import { SessionUnreachableScreen } from "./session-unreachable-screen";

/** "/": people who are signed in go on to their work, everybody else finds the way in. */
export function IndexRoutePage() {
  const { user, refetchUser, isLoading, isSessionUnreachable, disabledNotice } = useSession();
  const accountSwitch = useAtomValue(accountSwitchAtom);
  const isLeaving = useLocation({ select: ({ pathname }) => pathname !== "/" });

  if (user) {
    // The page of a tab that comes back may take longer than the switch that reopens it.
    if (isLeaving) return null;
    const isForUser = !accountSwitch?.userId || accountSwitch.userId === user.id;
    const reopensTabs = accountSwitch?.reloading && accountSwitch.restoreTabs !== false && isForUser;
    if (user.onboarding_completed_at && reopensTabs) return null;
    return <Redirect to={user.onboarding_completed_at ? "/home" : "/onboarding"} replace />;
  }
  if (isSessionUnreachable) return <SessionUnreachableScreen onRetry={refetchUser} isRetrying={isLoading} />;
  if (isLoading) return <FullPageLoader />;
  return <Landing notice={disabledNotice} />;
}
