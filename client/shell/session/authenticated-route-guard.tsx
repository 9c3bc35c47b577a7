/*
 * Decides from the session and the path what stands in a protected route's place. The order of the
 * checks matters: a known user gets the page even while the service is away.
 */
import { useLocation } from "@tanstack/react-router";
import { Redirect } from "@/client/core/navigation/redirect";
import { shouldRedirectToOnboarding, useSession } from "@/client/core/session/session";
import { GatedOutlet } from "@/client/shell/guards/customize-gate";
import { NotFoundScreen } from "@/client/shell/screens/not-found-screen";
import { FullPageLoader } from "./full-page-loader";
import { SessionUnreachableScreen } from "./session-unreachable-screen";

/** Stands around every route that needs a signed-in user. */
export function AuthenticatedRouteGuard() {
  const { user, refetchUser, isLoading, isSessionUnreachable } = useSession();
  const path = useLocation({ select: ({ pathname }) => pathname });

  if (shouldRedirectToOnboarding(user, path)) return <Redirect to="/onboarding" replace />;
  if (user) return <GatedOutlet />;
  // Comes before the loading check, so that a retry keeps this screen with its button disabled
  // instead of swapping it for the loader.
  if (isSessionUnreachable) return <SessionUnreachableScreen onRetry={refetchUser} isRetrying={isLoading} />;
  if (isLoading) return <FullPageLoader />;
  // Nobody is signed in: this screen offers them the sign-in button.
  return <NotFoundScreen />;
}
