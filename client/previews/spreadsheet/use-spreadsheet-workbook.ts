import { useQuery } from "@tanstack/react-query";
import { fetchFileContent } from "@/client/previews/files/stored-files";
import { MINUTE_MS } from "@/shared/durations";
import type { SpreadsheetWorkbook } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import { decodeText } from "./reading/decode-text";
import { parseDelimitedText } from "./reading/read-delimited";
import { readInWorker } from "./reading/read-in-worker";
import { spreadsheetFormat } from "./reading/spreadsheet-format";

/** Whoever comes back within this time finds the sheets as they were read. */
const KEPT_MS = 10 * MINUTE_MS;

/** What a spreadsheet's file holds, read once: what is stored under an id never changes. */
export function useSpreadsheetWorkbook(fileId: string, fileName: string, contentType: string) {
  return useQuery({
    queryKey: ["spreadsheet-preview-workbook", fileId],
    queryFn: async ({ signal }): Promise<SpreadsheetWorkbook> => {
      const response = await fetchFileContent(fileId, signal);
      if (!response.ok) throw new Error("Failed to fetch spreadsheet");
      const bytes = await response.arrayBuffer();
      const format = spreadsheetFormat(fileName, contentType);
      if (format.kind !== "delimited") return readInWorker({ kind: format.kind, bytes }, signal);
      return parseDelimitedText(decodeText(new Uint8Array(bytes)), format);
    },
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: KEPT_MS,
    retry: false,
  });
}
