import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { useApiMutation } from "@/client/core/api/queries";
import { uploadServiceFileId } from "@/client/core/api/upload";
import {
  canvasAttachmentsQueryOptions,
  upsertCachedCanvasAttachment,
} from "@/client/core/queries/canvas-attachments";

/** Uploads files and puts them beside a canvas's text. One that fails doesn't keep the others away. */
export function useAddLibraryFiles(canvasId: string) {
  const queryClient = useQueryClient();
  const { mutateAsync: attach } = useApiMutation("post", "/canvas/{canvas_id}/attachments");
  const [running, setRunning] = useState(0);

  const addFile = async (file: File) => {
    const file_id = await uploadServiceFileId(file);
    const params = { path: { canvas_id: canvasId } };
    const { data } = await attach({ params, body: { type: "file", file_id, name: file.name } });
    upsertCachedCanvasAttachment(queryClient, canvasId, data);
  };
  /** Fails with the first failure, once every file has arrived or failed. */
  const addFiles = async (files: readonly File[]): Promise<void> => {
    setRunning((count) => count + 1);
    const results = await Promise.allSettled(files.map(addFile));
    setRunning((count) => count - 1);
    void queryClient.invalidateQueries(canvasAttachmentsQueryOptions(canvasId));
    const failure = results.find((result) => result.status === "rejected");
    if (failure) throw failure.reason;
  };
  return { addFiles, isAddingFiles: running > 0 };
}
