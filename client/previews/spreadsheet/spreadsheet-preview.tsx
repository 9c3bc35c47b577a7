/*
 * Shows a spreadsheet file from loading to its tables. The workbook comes from a query hook, and
 * errors, loading and a workbook without sheets are settled before anything is drawn from it. A
 * thumbnail then gets a shrunken corner of the first sheet; otherwise the full view takes over,
 * with tabs, size, warning and notes around the chosen sheet. That view holds which sheet is
 * chosen and whether annotating is on, and passes both down.
 */
import { useState } from "react";
import { Icon } from "@/client/kit/icons/icon";
import { Tabs } from "@/client/kit/tabs/tabs";
import type {
  SpreadsheetSheet,
  SpreadsheetWorkbook,
} from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import { AnnotateToggle } from "../annotations/annotate-toggle";
import { useFileAnnotations } from "../annotations/use-file-annotations";
import type { PreviewProps } from "../files/preview-props";
import { PreviewHeaderPortal } from "../header/preview-header-controls";
import { PreviewErrorState, PreviewLoadingState, PreviewSurface } from "../header/preview-states";
import { AnnotatedSheet } from "./annotations/annotated-sheet";
import { SheetFooterNotes } from "./sheet/sheet-footer-notes";
import { SheetTable } from "./sheet/sheet-table";
import { SheetTabs } from "./sheet/sheet-tabs";
import { sheetSize } from "./sheet/sheet-texts";
import { useSpreadsheetWorkbook } from "./use-spreadsheet-workbook";

/** A workbook, a spreadsheet or a delimited text as tables, one for each sheet. */
export function SpreadsheetPreview(props: PreviewProps) {
  const { fileId, fileName, fileContentType, thumbnail } = props;
  const {
    data: workbook,
    isError,
    isFetching,
    refetch,
  } = useSpreadsheetWorkbook(fileId, fileName, fileContentType);
  if (isError) return <PreviewErrorState onRetry={() => void refetch()} isRetrying={isFetching} />;
  if (!workbook) return <PreviewLoadingState />;
  const [firstSheet] = workbook.sheets;
  if (!firstSheet) {
    return (
      <PreviewSurface className="flex items-center justify-center p-6 text-muted-foreground text-sm">
        Empty workbook
      </PreviewSurface>
    );
  }
  if (thumbnail) return <SheetThumbnail sheet={firstSheet} />;
  // The key gives another file a fresh view, so neither the chosen sheet nor the annotating mode
  // carries over.
  return <WorkbookView key={fileId} file={props} workbook={workbook} />;
}

/** More than a thumbnail has room for. */
const THUMBNAIL_ROWS = 30;
const THUMBNAIL_COLUMNS = 12;

function SheetThumbnail({ sheet }: { readonly sheet: SpreadsheetSheet }) {
  // Rows and column count must be cut alike: the table takes its column widths from both, and
  // longer rows would add widths beyond the count. A sheet of 40 columns comes out with 12 in
  // each.
  const corner = {
    ...sheet,
    rows: sheet.rows.slice(0, THUMBNAIL_ROWS).map((row) => row.slice(0, THUMBNAIL_COLUMNS)),
    visibleColumnCount: Math.min(sheet.visibleColumnCount, THUMBNAIL_COLUMNS),
  };
  return (
    <PreviewSurface className="posthog-sensitive overflow-hidden bg-background">
      <div inert className="w-max origin-top-left scale-[0.625]">
        <SheetTable sheet={corner} />
      </div>
    </PreviewSurface>
  );
}

interface WorkbookViewProps {
  readonly file: PreviewProps;
  readonly workbook: SpreadsheetWorkbook;
}

function WorkbookView({ file, workbook }: WorkbookViewProps) {
  const { sheets, warning, omittedSheets } = workbook;
  const [chosenIndex, setSheetIndex] = useState(0);
  // Kept here and not in the sheet below, which is mounted anew for each sheet, so the mode
  // outlasts a change of tabs.
  const [isAnnotating, setIsAnnotating] = useState(false);
  const { isEnabled } = useFileAnnotations(file);
  // The workbook may be replaced by one with fewer sheets while the choice stays: index 3 among
  // two sheets becomes 1. Without sheets the index is -1, and nothing is drawn.
  const sheetIndex = Math.min(chosenIndex, sheets.length - 1);
  const sheet = sheets[sheetIndex];
  if (!sheet) return null;
  // Annotating needs a cell to choose. The same condition is applied again to the mode passed
  // down, so an empty sheet suspends the mode without switching it off.
  const canAnnotate = isEnabled && sheet.rows.length > 0 && sheet.visibleColumnCount > 0;
  const size = (
    <span className="whitespace-nowrap px-1 text-muted-foreground text-xs">{sheetSize(sheet)}</span>
  );
  // Tabs get the clamped index, so the marked tab and the drawn sheet agree. Without a header to
  // go into, the fallback bar shows the tabs even for one sheet; in the header they appear from
  // two on.
  return (
    <PreviewSurface>
      <Tabs value={sheetIndex} onValueChange={setSheetIndex} className="size-full gap-0">
        <PreviewHeaderPortal
          placement="start"
          fallback={
            <div className="@container flex shrink-0 items-center gap-2 border-border border-b px-2 py-1.5">
              <SheetTabs sheets={sheets} />
              {size}
            </div>
          }
        >
          {sheets.length > 1 && <SheetTabs sheets={sheets} />}
          {size}
        </PreviewHeaderPortal>
        {canAnnotate && (
          <PreviewHeaderPortal>
            <AnnotateToggle isAnnotating={isAnnotating} onToggle={() => setIsAnnotating(!isAnnotating)} />
          </PreviewHeaderPortal>
        )}
        {warning && (
          <p className="flex shrink-0 items-center gap-2 border-border border-b bg-warning-subtle px-3 py-2 text-sm text-warning-subtle-foreground">
            <Icon name="IconCircleInfo" size={16} className="shrink-0" />
            {warning}
          </p>
        )}
        <AnnotatedSheet
          key={sheetIndex}
          file={file}
          sheet={sheet}
          sheetIndex={sheetIndex}
          isAnnotating={isAnnotating && canAnnotate}
        />
        <SheetFooterNotes sheet={sheet} omittedSheets={omittedSheets} />
      </Tabs>
    </PreviewSurface>
  );
}
