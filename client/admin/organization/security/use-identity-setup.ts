/*
 * Asks the service for a link to the identity setup and opens it in a new tab. As the changes are
 * made over there, the lists they affect are marked stale when this window gets the focus again.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import type { IdentitySetupRequest } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { checkedLink } from "@/client/core/links/checked-link";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/**
 * These have to be the keys that the page's lists are read by, or coming back would leave them as
 * they were.
 */
const SET_UP_ELSEWHERE = [
  apiQueryKey("get", "/organization/domains"),
  apiQueryKey("get", "/organization/sso_connections"),
  apiQueryKey("get", "/organization/directories"),
];

/** Opens the identity service's page for one part of it. Whoever comes back from there sees what has changed. */
export function useIdentitySetup() {
  const queryClient = useQueryClient();
  // Every return of the focus rereads the lists, also when no setup page was opened before.
  useEffect(() => {
    const reread = () => {
      for (const queryKey of SET_UP_ELSEWHERE) void queryClient.invalidateQueries({ queryKey });
    };
    window.addEventListener("focus", reread);
    return () => window.removeEventListener("focus", reread);
  }, [queryClient]);

  const { mutate, isPending } = useApiMutation("post", "/organization/identity_setup", {
    onSuccess({ data: { url } }) {
      // Without an `href` from `checkedLink`, no tab opens.
      const { href } = checkedLink(url);
      if (href) window.open(href, "_blank", "noopener,noreferrer");
    },
    onError: (error) => showErrorToast(error),
  });
  return {
    isOpening: isPending,
    openSetup: (purpose: IdentitySetupRequest["purpose"]) => mutate({ body: { purpose } }),
  };
}

export type IdentitySetup = ReturnType<typeof useIdentitySetup>;
