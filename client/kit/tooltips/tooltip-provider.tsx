import { Tooltip } from "@base-ui/react/tooltip";
import { TOOLTIP_DELAY_MS, TOOLTIP_TIMEOUT_MS } from "./timing";

/** The timing that all tooltips of a page share. */
export function TooltipProvider(props: Tooltip.Provider.Props) {
  return <Tooltip.Provider delay={TOOLTIP_DELAY_MS} timeout={TOOLTIP_TIMEOUT_MS} {...props} />;
}
