/*
 * Shows a category's credits as a line with a bar, and lists the items behind them once it is
 * opened. Items that aren't listed singly are summed up in a last line with their count and
 * credits. The same members' total and the category's colour go to every bar in the group, so the
 * category, its items and the rest are measured against one whole.
 */
import { useState } from "react";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { Button } from "@/client/kit/buttons/button";
import type { CategoryBreakdown } from "@/client/settings/usage/usage-data";
import { formatCreditAmount, formatCredits } from "@/client/settings/usage/usage-formats";
import { BreakdownItemRow } from "./breakdown-item-row";
import { ExpandChevron } from "./expand-chevron";
import { PartBar } from "./part-bar";

interface CategoryBreakdownGroupProps {
  readonly breakdown: CategoryBreakdown;
  readonly membersTotal: number;
}

/** One category of a member's credits; open, it lists the single automations, chats or runs. */
export function CategoryBreakdownGroup({ breakdown, membersTotal }: CategoryBreakdownGroupProps) {
  // Each category keeps its own state, so several can be open at once.
  const [isExpanded, setIsExpanded] = useState(false);
  const { category, total, items, othersCredits, othersCount } = breakdown;
  const { label, icon, color } = category;
  // A category may have nothing but summed up items, and it can still be opened to show them.
  const canExpand = items.length > 0 || othersCount > 0;
  // Made once for both forms below, the button and the plain line.
  const line = (
    <>
      <IconTile round icon={icon} className="size-6 [&_svg]:size-3.5" />
      <span className="min-w-0 flex-1 truncate text-left">{label}</span>
      <span className="tabular-nums">{formatCredits(total)}</span>
    </>
  );
  // The plain line is set in by 20 pixels, which is the chevron's 12 plus the gap of 8, so icons
  // line up whether or not a category opens. The list is only made while it is open, and closing
  // it drops the state of its rows.
  return (
    <div className="text-sm">
      {canExpand ? (
        <Button
          variant="base"
          size="fitContent"
          aria-expanded={isExpanded}
          className="flex w-full gap-2 text-sm active:translate-none active:scale-none"
          analyticsId={`usage-toggle-${label.toLowerCase()}`}
          analyticsCategory="usage"
          onClick={() => setIsExpanded(!isExpanded)}
        >
          <ExpandChevron isExpanded={isExpanded} />
          {line}
        </Button>
      ) : (
        <div className="flex items-center gap-2 pl-5">{line}</div>
      )}
      <PartBar credits={total} membersTotal={membersTotal} color={color} className="mt-1.5 ml-5" />
      {isExpanded && (
        <ul className="mt-3 ml-13 flex flex-col gap-3">
          {items.map((item) => (
            <BreakdownItemRow key={item.key} item={item} membersTotal={membersTotal} color={color} />
          ))}
          {othersCount > 0 && (
            <li>
              <div className="flex justify-between gap-4">
                <span className="italic">Others ({formatCreditAmount(othersCount)})</span>
                <span className="tabular-nums">{formatCredits(othersCredits)}</span>
              </div>
              <PartBar
                credits={othersCredits}
                membersTotal={membersTotal}
                color={color}
                className="mt-1.5 opacity-50"
              />
            </li>
          )}
        </ul>
      )}
    </div>
  );
}
