/*
 * Shows a set of systems on one line, as a few logos followed by text cut to fit, with the full
 * list in a tooltip. The logos are limited by a fixed count and the text by its measured width, so
 * the two may cover different numbers of systems.
 */
import type { RestrictionSystemSchema } from "@/api/types";
import { useIsMobile } from "@/client/core/ui/use-is-mobile";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { SystemLogo } from "./restriction-icons";
import { NO_SYSTEMS_TEXT, summarizeSystemsToFit } from "./summarize-systems";

const LOGO_COUNT = 5;
const MOBILE_LOGO_COUNT = 3;

interface SystemsSummaryProps {
  /**
   * Their order decides which logos and names are seen first, and their keys must be unique
   * because they serve as React keys.
   */
  readonly systems: readonly RestrictionSystemSchema[];
  readonly disabled: boolean;
}

/** Systems by their logos and first names; a tooltip lists them all. */
export function SystemsSummary({ systems, disabled }: SystemsSummaryProps) {
  // The hook has to run before the early return below, so that it is called on every render.
  const logoCount = useIsMobile() ? MOBILE_LOGO_COUNT : LOGO_COUNT;
  if (systems.length === 0) return <span className={TEXT_CLASSES}>{NO_SYSTEMS_TEXT}</span>;
  return (
    <Tooltip side="top" align="start" disabled={disabled} content={<SystemList systems={systems} />}>
      <div className="flex min-w-0 items-center gap-2.5">
        <span className="flex shrink-0 gap-1.5">
          {systems.slice(0, logoCount).map((system) => (
            <SystemLogo key={system.key} system={system} />
          ))}
        </span>
        <span className={TEXT_CLASSES}>{summarizeSystemsToFit(systems)}</span>
      </div>
    </Tooltip>
  );
}

/** The font and width for which the text is cut to fit. */
const TEXT_CLASSES = "min-w-0 max-w-[230px] truncate font-[550] text-base";

function SystemList({ systems }: Pick<SystemsSummaryProps, "systems">) {
  return (
    <ul className="flex flex-col gap-1 py-0.5">
      {systems.map((system) => (
        <li key={system.key} className="flex items-center gap-2">
          <SystemLogo system={system} />
          {system.label}
        </li>
      ))}
    </ul>
  );
}
