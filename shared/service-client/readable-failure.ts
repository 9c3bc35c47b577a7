import type { ApiError } from "@/api/types";

/**
 * A failed answer whose body is an `ApiError`. A proxy, an outage or a crash may send a page or nothing at all
 * instead: without this, callers that test for an error would take an empty one for success.
 */
export async function withReadableFailure(response: Response): Promise<Response> {
  if (response.ok) return response;
  const body: unknown = await response
    .clone()
    .json()
    .catch(() => undefined);
  const isRecord = typeof body === "object" && body !== null;
  if (isRecord && "status_code" in body) return response;
  const error: ApiError = {
    detail: null,
    status_code: response.status,
    request_id: response.headers.get("x-request-id"),
    ...(isRecord && body),
  };
  const headers = new Headers(response.headers);
  headers.delete("Content-Length");
  headers.set("Content-Type", "application/json");
  return new Response(JSON.stringify(error), {
    status: response.status,
    statusText: response.statusText,
    headers,
  });
}
