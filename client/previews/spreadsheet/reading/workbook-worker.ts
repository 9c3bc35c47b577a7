import { readOdsWorkbook } from "./ods/read-ods";
import type { SpreadsheetWorkbook } from "./spreadsheet-workbook";
import { readXlsxWorkbook } from "./xlsx/read-xlsx";

export interface WorkbookRequest {
  readonly kind: "ods" | "xlsx";
  readonly bytes: ArrayBuffer;
}

export type WorkbookAnswer = { readonly workbook: SpreadsheetWorkbook } | { readonly error: string };

addEventListener("message", async ({ data }: MessageEvent<WorkbookRequest>) => {
  postMessage(await answer(data));
});

async function answer({ kind, bytes }: WorkbookRequest): Promise<WorkbookAnswer> {
  try {
    const read = kind === "ods" ? readOdsWorkbook : readXlsxWorkbook;
    return { workbook: await read(new Uint8Array(bytes)) };
  } catch (error) {
    return { error: error instanceof Error ? error.message : String(error) };
  }
}
