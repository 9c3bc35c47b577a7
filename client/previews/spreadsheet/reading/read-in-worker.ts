/*
 * Runs one worker for each request and settles a promise with its single answer, or with the
 * reason of an abort. The worker is terminated however the reading ends.
 */
import type { SpreadsheetWorkbook } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import type { WorkbookAnswer, WorkbookRequest } from "./workbook-worker";

/** Reads a workbook beside the page: a large one takes longer than a page may stand still. */
export function readInWorker(request: WorkbookRequest, signal: AbortSignal): Promise<SpreadsheetWorkbook> {
  const worker = new Worker(new URL("./workbook-worker.ts", import.meta.url), { type: "module" });
  const reading = new Promise<SpreadsheetWorkbook>((resolve, reject) => {
    worker.addEventListener("message", ({ data }: MessageEvent<WorkbookAnswer>) => {
      if ("workbook" in data) resolve(data.workbook);
      else reject(new Error(data.error));
    });
    worker.addEventListener("error", ({ message }) =>
      reject(new Error(message || "Failed to read spreadsheet")),
    );
    signal.addEventListener("abort", () => reject(signal.reason));
    // A signal that was aborted earlier fires no event; throwing here rejects the promise before
    // any work is sent.
    signal.throwIfAborted();
    // The bytes are transferred, not copied, so the caller's buffer is detached afterwards.
    worker.postMessage(request, [request.bytes]);
  });
  return reading.finally(() => worker.terminate());
}
