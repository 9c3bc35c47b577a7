import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";

/** What follows the start of an import: the list of imports, in which it can be followed. */
export function useImportCreated(): () => void {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  return () => {
    void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/meeting_imports/runs", {}) });
    showSuccessToast("Import queued");
    void navigate({ to: "/settings/org/meeting-imports" });
  };
}
