import { TabsList, TabsTrigger } from "@/client/kit/tabs/tabs";
import { useAnalyticsClick } from "@/client/kit/use-analytics-click";
import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";

interface SheetTabsProps {
  readonly sheets: readonly SpreadsheetSheet[];
}

/** The sheets of a workbook by their names, as far as there is room; the rest scrolls into sight. */
export function SheetTabs({ sheets }: SheetTabsProps) {
  return (
    <div className="scrollbar-none max-w-[max(8rem,calc(100cqw-18rem))] overflow-x-auto rounded-lg">
      <TabsList aria-label="Workbook sheets">
        {sheets.map((sheet, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two sheets may share a name, and none changes its place.
          <SheetTab key={index} index={index} name={sheet.name} />
        ))}
      </TabsList>
    </div>
  );
}

function SheetTab({ index, name }: { readonly index: number; readonly name: string }) {
  const recordClick = useAnalyticsClick({
    analyticsId: "select-spreadsheet-preview-sheet",
    analyticsCategory: "canvas-preview",
  });
  return (
    <TabsTrigger value={index} size="sm" title={name} onClick={recordClick}>
      <span className="posthog-sensitive max-w-36 truncate">{name}</span>
    </TabsTrigger>
  );
}
