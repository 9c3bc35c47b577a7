import type { Canvas } from "@/api/types";
import { countOf } from "@/client/core/format/words";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { canvasNoun } from "./selection-texts";

/** So many titles fit into a tooltip. */
const LISTED = 12;

/** Tells which of the selected canvases can't be shared. */
export function SkippedCanvases({ canvases }: { readonly canvases: readonly Canvas[] }) {
  const count = canvases.length;
  if (count === 0) return null;
  return (
    <Tooltip
      className="max-w-72"
      content={
        <span className="flex flex-col">
          <span className="font-medium">Skipped</span>
          {canvases.slice(0, LISTED).map(({ id, title }) => (
            <span key={id} className="truncate">
              {title || canvasNoun(1)}
            </span>
          ))}
          {count > LISTED && <span>{`and ${count - LISTED} more`}</span>}
        </span>
      }
    >
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard reaches the titles, too. */}
      <p tabIndex={0} className="text-secondary-foreground text-xs">
        {`${countOf(count, "item")} can't be shared because you don't have access to manage ${count === 1 ? "it" : "them"}.`}
      </p>
    </Tooltip>
  );
}
