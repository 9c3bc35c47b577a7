import { isDesktopApp } from "@/client/core/device/device";
import { getMaxFileSize } from "@/client/core/features/features-store";
import { env } from "@/shared/env/page-env";
import { guessContentType } from "@/shared/files/content-type";
import { wholeMegabytes } from "@/shared/files/size-limit";
import { apiClient } from "./api-client";

export interface UploadOptions {
  /** Where an unlisted file comes from, such as "feedback". Files without a source stand among the user's files. */
  readonly source?: string | null;
  readonly abortController?: AbortController;
  /** Called with whole percents while the bytes are sent. */
  readonly onProgress?: (percent: number) => void;
}

export interface UploadedFile {
  readonly id: string;
  /** Its signed download address. */
  readonly signedUrl: string;
}

/** Carries its words in `detail`, as the service's errors do, so that views show both alike. */
export class FileTooLargeError extends Error {
  override readonly name = "FileTooLargeError";
  readonly detail: string;

  constructor(limitBytes: number) {
    const detail = `File is too large, must be less than ${wholeMegabytes(limitBytes)}MB`;
    super(detail);
    this.detail = detail;
  }
}

/** Stores a file with the service. The bytes go straight to the storage address, in one request. */
export async function uploadServiceFile(
  file: File,
  { source = null, abortController, onProgress }: UploadOptions = {},
): Promise<UploadedFile> {
  const contentType = guessContentType(file);
  const limit = getMaxFileSize();
  if (file.size > limit) throw new FileTooLargeError(limit);

  const signal = abortController?.signal;
  const started = await apiClient.POST("/files/upload/start", {
    body: {
      filename: file.name,
      content_type: contentType,
      size: file.size,
      is_listed: source === null,
      source,
    },
    signal,
  });
  if (started.error) throw started.error;

  const { session_url, file: record } = started.data.data;
  await sendUploadBody(session_url, file, { abortController, contentType, onProgress });

  const completed = await apiClient.POST("/files/upload/complete", {
    params: { query: { file_id: record.id } },
    signal,
  });
  if (completed.error) throw completed.error;
  const signedUrl = completed.data.data.signed_url;
  if (!signedUrl) throw new Error("Failed to upload file: it has no address");
  return { id: record.id, signedUrl };
}

export async function uploadServiceFileId(file: File, options?: UploadOptions): Promise<string> {
  const { id } = await uploadServiceFile(file, options);
  return id;
}

interface BodyOptions extends Pick<UploadOptions, "abortController" | "onProgress"> {
  readonly contentType: string;
}

/** Sends a file's bytes. An upload's progress can be followed through this older kind of request only. */
export function sendUploadBody(
  sessionUrl: string,
  file: File,
  { abortController, contentType, onProgress }: BodyOptions,
): Promise<void> {
  const signal = abortController?.signal;
  if (signal?.aborted) return Promise.reject(uploadAborted());

  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const abort = () => request.abort();
    signal?.addEventListener("abort", abort, { once: true });
    request.addEventListener("loadend", () => signal?.removeEventListener("abort", abort));

    request.upload.addEventListener("progress", ({ lengthComputable, loaded, total }) => {
      if (lengthComputable) onProgress?.(Math.round((loaded / total) * 100));
    });
    request.addEventListener("load", () => {
      const isStored = request.status >= 200 && request.status <= 299;
      if (isStored) resolve();
      else reject(new Error(`Failed to upload file: ${request.statusText}`));
    });
    request.addEventListener("error", () => reject(new Error("Failed to upload file: Network error")));
    request.addEventListener("abort", () => reject(uploadAborted()));

    request.open("POST", sessionUrl);
    request.setRequestHeader("Content-Type", contentType);
    if (isDesktopApp()) request.setRequestHeader("User-Agent", env.USER_AGENT);
    request.send(file);
  });
}

function uploadAborted(): DOMException {
  return new DOMException("Upload aborted", "AbortError");
}
