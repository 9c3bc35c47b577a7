/*
 * Reads a workbook inside a worker and posts back one answer for each request, either the workbook
 * or the text of an error.
 */
import { readOdsWorkbook } from "@/shared/office-files/spreadsheet/read-ods";
import { readXlsxWorkbook } from "@/shared/office-files/spreadsheet/read-xlsx";
import type { SpreadsheetWorkbook } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";

export interface WorkbookRequest {
  readonly kind: "ods" | "xlsx";
  readonly bytes: ArrayBuffer;
}

export type WorkbookAnswer = { readonly workbook: SpreadsheetWorkbook } | { readonly error: string };

addEventListener("message", async ({ data }: MessageEvent<WorkbookRequest>) => {
  postMessage(await answer(data));
});

/**
 * Failures become answers, because a rejection in the async listener would post nothing and leave
 * the page waiting.
 */
async function answer({ kind, bytes }: WorkbookRequest): Promise<WorkbookAnswer> {
  try {
    const read = kind === "ods" ? readOdsWorkbook : readXlsxWorkbook;
    return { workbook: await read(new Uint8Array(bytes)) };
  } catch (error) {
    return { error: error instanceof Error ? error.message : String(error) };
  }
}
