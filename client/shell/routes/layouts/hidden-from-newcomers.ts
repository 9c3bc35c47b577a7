import type { RouterContext } from "@/client/shell/routes/router-context";

/** For routes that lead newcomers on to onboarding: nothing of the frame shows on the way there. */
export const HIDDEN_FROM_NEWCOMERS = { shouldHideSidebar: isNewcomer, shouldHideTopbar: isNewcomer };

function isNewcomer({ user }: RouterContext): boolean {
  return user !== null && !user.onboarding_completed_at;
}
