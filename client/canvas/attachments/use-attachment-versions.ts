import { useApiInfiniteQuery } from "@/client/core/api/queries";

const ATTACHMENT_VERSIONS_PAGE_SIZE = 20;

interface AttachmentVersionsOptions {
  readonly size?: number;
  readonly enabled?: boolean;
}

/** The stored versions of an attached file, newest first. */
export function useAttachmentVersions(
  canvasId: string,
  attachmentId: string,
  { size = ATTACHMENT_VERSIONS_PAGE_SIZE, enabled = true }: AttachmentVersionsOptions = {},
) {
  const path = { canvas_id: canvasId, canvas_attachment_id: attachmentId };
  return useApiInfiniteQuery(
    "get",
    "/canvas/{canvas_id}/attachments/{canvas_attachment_id}/versions",
    { params: { path, query: { size } } },
    // Others change the file, too.
    { enabled, refetchOnMount: "always" },
  );
}
