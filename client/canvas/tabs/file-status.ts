import type { UseQueryResult } from "@tanstack/react-query";
import { isOutOfReach } from "@/client/core/api/api-error";
import type { ApiAnswer } from "@/client/core/api/operations";
import type { PanelFileStatus } from "./panel-item";

/**
 * Tells from a file's query whether the file is there, still loading, failed, or out of reach, where another try won't
 * help.
 */
export function fileStatus({
  data,
  error,
}: Pick<UseQueryResult<ApiAnswer<"get", "/files/{file_id}">>, "data" | "error">): PanelFileStatus {
  if (isOutOfReach(error)) return { status: "unavailable" };
  if (data) return { status: "ready", file: data.data };
  return { status: error ? "failed" : "loading" };
}
