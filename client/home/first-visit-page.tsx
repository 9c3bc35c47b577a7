/*
 * Welcomes a user whose onboarding isn't completed and records the completion when the button is
 * pressed. The handler doesn't navigate: it fetches the session's user again, and the next render
 * finds onboarding_completed_at set and redirects to the home page.
 */
import { Navigate } from "@tanstack/react-router";
import { useApiMutation } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** Greets who has just joined, and lets them in. */
export function FirstVisitPage() {
  const { user, refetchUser } = useSession();
  const completion = useApiMutation("patch", "/users/me");
  usePageTitle("Welcome");
  if (!user) return null;
  // Replacing the history entry keeps Back from returning to this page, which would only redirect
  // again.
  if (user.onboarding_completed_at) return <Navigate to="/home" replace />;

  const enter = async () => {
    try {
      // The order matters: a user fetched before the patch is through would still lack the
      // completion, and the page would stay. If either step fails, a toast appears and the button
      // can be pressed again.
      await completion.mutateAsync({ body: { set_onboarding_completed: true } });
      await refetchUser();
    } catch (error) {
      showErrorToast(error);
    }
  };

  return (
    <div className="m-auto flex max-w-md flex-col items-center px-6 py-12 text-center">
      <h1 className="font-semibold text-2xl tracking-tight">
        Welcome to Korvel, {user.first_name ?? user.full_name ?? user.email}
      </h1>
      <p className="mt-3 text-balance text-secondary-foreground">
        Write, plan and decide in {user.organization?.name ?? "your workspace"}, together with people and AI
        agents.
      </p>
      <Button
        size="sm"
        className="mt-8"
        analyticsId="finish-onboarding"
        analyticsCategory="onboarding"
        disabled={completion.isPending}
        onClick={enter}
      >
        Get started
      </Button>
    </div>
  );
}
