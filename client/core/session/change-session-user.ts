import type { QueryClient } from "@tanstack/react-query";
import type { CurrentUser } from "@/api/types";
import { apiQueryOptions } from "@/client/core/api/queries";

const { queryKey } = apiQueryOptions("get", "/users/me");

/**
 * Gives every view that reads the session what is known of its user now; the session loader publishes it. Onboarding
 * ends once: the late answer of a request from before doesn't begin it again.
 */
export function changeSessionUser(
  queryClient: QueryClient,
  change: (user: CurrentUser) => CurrentUser,
): void {
  queryClient.setQueryData(queryKey, (answer) => {
    if (!answer) return answer;
    const before = answer.data;
    const user = change(before);
    return {
      ...answer,
      data: {
        ...withOnboardingEnded(user, before),
        organization: user.organization && withOnboardingEnded(user.organization, before.organization),
      },
    };
  });
}

interface Onboarded {
  readonly onboarding_completed_at?: string | null | undefined;
}

function withOnboardingEnded<Each extends Onboarded>(now: Each, before: Onboarded | null | undefined): Each {
  const endedAt = before?.onboarding_completed_at;
  return now.onboarding_completed_at || !endedAt ? now : { ...now, onboarding_completed_at: endedAt };
}
