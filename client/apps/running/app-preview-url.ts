import { apiClient } from "@/client/core/api/api-client";
import type { PreviewUrlResult } from "@/client/previews/frame/preview-url";
import { AppRequestError } from "./app-request-error";

/** Asks for the address at which an app runs, with what the app reaches its data by. */
export async function resolveAppPreviewUrl(appId: string, signal: AbortSignal): Promise<PreviewUrlResult> {
  const { data, error, response } = await apiClient.GET("/apps/{app_id}/preview-url", {
    params: { path: { app_id: appId } },
    signal,
  });
  if (!data) throw new AppRequestError(error, response.status);
  const { url, bridge_nonce, runtime_token } = data.data;
  return { url, appId, bridgeNonce: bridge_nonce, runtimeToken: runtime_token };
}
