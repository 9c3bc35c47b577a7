/*
 * Connects the date chip to the two date bounds in the address. The range is rebuilt from them on
 * each render, and its label doubles as the sign that the filter is active.
 */
import { dateRangeValue } from "@/client/kit/filters/date-range";
import { DATE_RANGE_PANEL_CLASSES, DateRangeChoices } from "@/client/kit/filters/date-range-choices";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { CanvasFilterPopover, type CanvasFilterProps, canvasFilterId } from "./canvas-filter";

/** Narrows the list to canvases that were created at some time. */
export function CanvasDateFilter(props: CanvasFilterProps) {
  const { search, changeSearch } = useCanvasListSearch();
  // Either end may be undefined, which leaves the range open on that side.
  const range = { from: search.created_at_from, to: search.created_at_to };
  const value = dateRangeValue(range);
  return (
    <CanvasFilterPopover
      {...props}
      kind="date"
      isActive={value !== undefined}
      value={value}
      onClear={() => changeSearch({ created_at_from: undefined, created_at_to: undefined })}
      className={DATE_RANGE_PANEL_CLASSES}
    >
      {(close) => (
        <DateRangeChoices
          range={range}
          onChange={({ from, to }, isComplete) => {
            // Written even when the range is incomplete, so the list follows while the popover
            // stays open for the other end.
            changeSearch({ created_at_from: from, created_at_to: to });
            if (isComplete) close();
          }}
          analyticsId={canvasFilterId("date")}
          analyticsCategory="canvases"
        />
      )}
    </CanvasFilterPopover>
  );
}
