/** Why a canvas or folder route can't show its page: the data of its not-found signal. */
export type AccessErrorPayload =
  | { readonly errorCode: "folder_access_denied" }
  | { readonly errorCode: "canvas_access_not_allowed"; readonly canvasId: string }
  | { readonly errorCode: "canvas_not_found"; readonly entityLabel: string };

export function folderAccessDenied(): AccessErrorPayload {
  return { errorCode: "folder_access_denied" };
}

export function canvasAccessNotAllowed(canvasId: string): AccessErrorPayload {
  return { errorCode: "canvas_access_not_allowed", canvasId };
}

/** The label is the noun for what is missing, such as "automation". */
export function canvasNotFound(entityLabel: string): AccessErrorPayload {
  return { errorCode: "canvas_not_found", entityLabel };
}

/** Nothing for every other not-found signal. */
export function readAccessError(data: unknown): AccessErrorPayload | undefined {
  if (typeof data !== "object" || data === null) return undefined;
  const { errorCode, canvasId, entityLabel } = data as Record<string, unknown>;
  if (errorCode === "folder_access_denied") return { errorCode };
  if (errorCode === "canvas_access_not_allowed" && typeof canvasId === "string")
    return { errorCode, canvasId };
  if (errorCode === "canvas_not_found" && typeof entityLabel === "string") return { errorCode, entityLabel };
  return undefined;
}
