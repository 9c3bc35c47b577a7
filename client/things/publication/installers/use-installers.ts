import { isOutOfReach } from "@/client/core/api/api-error";
import { useApiQuery } from "@/client/core/api/queries";

/** Who has installed a copy from a listing. */
export function useInstallers(listingCanvasId: string | null | undefined, enabled: boolean) {
  const { data, isFetching, error } = useApiQuery(
    "get",
    "/canvas/{canvas_id}",
    { params: { path: { canvas_id: listingCanvasId ?? "" }, query: { fields: ["install_stats"] } } },
    { enabled: enabled && Boolean(listingCanvasId), select: (answer) => answer.data.installer_user_ids },
  );
  // Not for this person, or not there any more: a deletion still names what it would remove.
  const isGone = isOutOfReach(error);
  return {
    installerUserIds: [...new Set(data)],
    isChecking: isFetching,
    isGone,
    hasFailed: error !== null && !isGone,
  };
}
