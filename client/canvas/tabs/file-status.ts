import type { UseQueryResult } from "@tanstack/react-query";
import { isOutOfReach } from "@/client/core/api/api-error";
import type { ApiAnswer } from "@/client/core/api/operations";
import type { PanelFileStatus } from "./panel-item";

/** What a file's query says of the file. One that is gone, or closed to this person, won't come by trying again. */
export function fileStatus({
  data,
  error,
}: Pick<UseQueryResult<ApiAnswer<"get", "/files/{file_id}">>, "data" | "error">): PanelFileStatus {
  if (isOutOfReach(error)) return { status: "unavailable" };
  if (data) return { status: "ready", file: data.data };
  return { status: error ? "failed" : "loading" };
}
