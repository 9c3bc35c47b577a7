import { apiClient } from "@/client/core/api/api-client";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { env } from "@/shared/env/page-env";

/** The signed address of a stored file's bytes. */
export async function getFileViewUrl(fileId: string, signal?: AbortSignal): Promise<string> {
  const { data } = await apiClient.GET("/files/{file_id}/view", {
    params: { path: { file_id: fileId }, query: { redirect: false } },
    signal,
  });
  const url = data?.data.url;
  if (!url) throw new Error("Failed to get download URL");
  return url;
}

/** Where the service shows an HTML file as a page that answers its preview frame. */
export async function getHtmlPreviewUrl(fileId: string, signal?: AbortSignal): Promise<{ url: string }> {
  const { data } = await apiClient.GET("/files/{file_id}/html-preview-url", {
    params: { path: { file_id: fileId } },
    signal,
  });
  const url = data?.data.url;
  if (!url) throw new Error("Failed to get HTML preview URL");
  return { url };
}

/** The same for a word-processor document, which the service draws as a page. */
export async function getDocxPreviewUrl(fileId: string, signal?: AbortSignal): Promise<string> {
  const { data } = await apiClient.GET("/files/{file_id}/docx-preview-url", {
    params: { path: { file_id: fileId } },
    signal,
  });
  const url = data?.data.url;
  if (!url) throw new Error("Failed to get DOCX preview URL");
  return url;
}

/** An address that pictures and films of a page can be loaded from, for as long as somebody is signed in. */
export function getLocalFileUrl(fileId: string): string {
  const id = encodeURIComponent(fileId);
  return isDesktopApp() ? `korvel-file://file/${id}` : `${env.KORVEL_API_BASE_URL}/files/${id}/view`;
}

/** A stored file's bytes, or the service's refusal. */
export async function fetchFileContent(fileId: string, signal?: AbortSignal): Promise<Response> {
  return fetch(await getFileViewUrl(fileId, signal), { signal });
}

/** Saves a stored file under the name: the desktop client asks where, a browser has its own way. */
export async function downloadStoredFile(fileId: string, filename: string): Promise<void> {
  if (isDesktopApp()) {
    await appBridge.invoke("download-file", { url: await getFileViewUrl(fileId), filename });
    return;
  }
  const link = document.createElement("a");
  link.href = `${env.KORVEL_API_BASE_URL}/files/${encodeURIComponent(fileId)}/view`;
  link.download = filename;
  link.target = "_blank";
  link.rel = "noopener noreferrer";
  document.body.append(link);
  link.click();
  link.remove();
}
