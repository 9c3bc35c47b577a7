import { useQueryClient } from "@tanstack/react-query";
import { useApiMutation } from "@/client/core/api/queries";
import { changeSessionUser } from "@/client/core/session/change-session-user";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { useSetSessionOrganization } from "@/client/core/session/use-set-session-organization";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/**
 * Ends onboarding. This window lets its user go on at once; the service is told then, each record by itself, and the
 * user hears of what it didn't take.
 */
export function useCompleteOnboarding(): { readonly completeOnboarding: () => Promise<void> } {
  const { user } = useSession();
  const queryClient = useQueryClient();
  const setSessionOrganization = useSetSessionOrganization();
  const organizationSave = useApiMutation("patch", "/organization");
  const userSave = useApiMutation("patch", "/users/me");

  const letGo = (now: string) =>
    changeSessionUser(queryClient, ({ organization, onboarding_completed_at, ...user }) => ({
      ...user,
      onboarding_completed_at: onboarding_completed_at ?? now,
      organization: organization && {
        ...organization,
        onboarding_completed_at: organization.onboarding_completed_at ?? now,
      },
    }));

  const saveOrganization = async (now: string) => {
    const answer = await organizationSave.mutateAsync({ body: { onboarding_completed_at: now } });
    if (answer?.data) setSessionOrganization(answer.data);
  };
  const saveUser = async () => {
    const answer = await userSave.mutateAsync({ body: { set_onboarding_completed: true } });
    changeSessionUser(queryClient, () => answer.data);
  };

  return {
    async completeOnboarding() {
      // As they were before this window lets go: the service may not know of the end yet.
      const isOrganizationNew = !user?.organization?.onboarding_completed_at;
      const now = new Date().toISOString();
      letGo(now);
      // Others than admins can't change it, and have no part in setting it up.
      if (isOrganizationNew && isOrgAdmin(user)) await saveOrganization(now).catch(showErrorToast);
      await saveUser().catch(showErrorToast);
    },
  };
}
