import { useQueryClient } from "@tanstack/react-query";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { type NavigateFromHere, useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";

/** What follows the start of an import: the list of imports, in which it can be followed. */
export function useImportCreated() {
  const queryClient = useQueryClient();
  const navigateFromHere = useNavigateFromHere();
  return {
    onMutate: () => navigateFromHere(),
    onSuccess: (_: unknown, __: unknown, navigate: NavigateFromHere) => {
      void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/meeting_imports/runs", {}) });
      showSuccessToast("Import queued");
      void navigate({ to: "/settings/org/meeting-imports" });
    },
  };
}
