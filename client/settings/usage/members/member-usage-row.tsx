/*
 * Draws a member as a row with a name, a total and a bar split by category, and opens to the full
 * breakdown. Since a list may hold thousands of rows, each starts with little: the hover card and
 * the tooltip's content are made at the first movement of the pointer over the row, and the
 * breakdown, which loads its own data, only while the row is open. The row holds both of these
 * states and hands the first down to its bar.
 */
import { useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserHoverCard } from "@/client/kit/people/user-hover-card";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { usageCategories } from "@/client/settings/usage/usage-categories";
import { type MemberCredits, shareOf } from "@/client/settings/usage/usage-data";
import { formatCreditAmount, formatCredits } from "@/client/settings/usage/usage-formats";
import { ExpandChevron } from "./expand-chevron";
import { MemberUsageBreakdown } from "./member-usage-breakdown";

/** As high as a closed row is drawn, with its line. */
export const MEMBER_ROW_PX = 65;

interface MemberUsageRowProps {
  readonly member: MemberCredits;
  readonly membersTotal: number;
}

/** A member's credits; open, it tells what they went into. */
export function MemberUsageRow({ member, membersTotal }: MemberUsageRowProps) {
  const [isExpanded, setIsExpanded] = useState(false);
  // What only the pointer opens is made when it comes: thousands of rows would each pay for a card and a tooltip.
  const [isReached, setIsReached] = useState(false);
  const { userId, fullName, email, pictureUrl, total } = member;
  // Falls back only on null or undefined, so an empty full name would be shown as it is. The hover
  // card gets the full name itself, without this fallback.
  const name = fullName ?? email ?? userId;
  // Paddings and heights here are tied to MEMBER_ROW_PX: padding and line take 25 of the 65 pixels
  // and the bar with its margins 16, which leaves 24 for the button. Later movements set the same
  // value again, which changes nothing.
  return (
    <div className="border-border border-b py-3 last:border-b-0" onPointerMove={() => setIsReached(true)}>
      <Button
        variant="base"
        size="fitContent"
        aria-expanded={isExpanded}
        className="flex w-full gap-2 text-sm active:translate-none active:scale-none"
        onClick={() => setIsExpanded(!isExpanded)}
      >
        <ExpandChevron isExpanded={isExpanded} />
        <span className="flex min-w-0 flex-1">
          <span className="relative flex min-w-0 items-center gap-2">
            <UserAvatar size="lg" src={pictureUrl} fullName={name} alt="Profile" fallbackColorKey={userId} />
            <span className="truncate font-medium">{name}</span>
            {isReached && (
              <UserHoverCard userId={userId} name={fullName} email={email} profilePictureUrl={pictureUrl}>
                <span className="absolute inset-0" />
              </UserHoverCard>
            )}
          </span>
        </span>
        <span className="tabular-nums">{formatCredits(total)}</span>
      </Button>
      <MemberBar member={member} membersTotal={membersTotal} hasTooltip={isReached} />
      {isExpanded && <MemberUsageBreakdown userId={userId} membersTotal={membersTotal} />}
    </div>
  );
}

interface MemberBarProps extends MemberUsageRowProps {
  /**
   * False until the pointer has been over the row.
   */
  readonly hasTooltip: boolean;
}

function MemberBar({ member: { byCategory }, membersTotal, hasTooltip }: MemberBarProps) {
  // Leaving out empty categories also keeps the rounded corners right, as they go to the first and
  // last span in the bar.
  const used = usageCategories.filter(({ key }) => byCategory[key] > 0);
  // The tooltip wraps the bar from the start and only its content is held back, so the bar isn't
  // built anew when the pointer comes. Widths are shares of all members' credits, not of this
  // member's, which lets rows be compared by the length of their colour. With a total of 0 there
  // is nothing to divide by, and a stub of 1% stands in.
  return (
    <Tooltip
      content={
        hasTooltip &&
        used.length > 0 && (
          <span className="grid gap-1 py-0.5">
            {used.map(({ key, label, color }) => (
              <span key={key} className="flex items-center gap-2">
                <span
                  className="forced-color-adjust-none size-2 rounded-[2px]"
                  style={{ backgroundColor: color }}
                />
                <span className="flex-1">{label}</span>
                <span className="tabular-nums">{formatCreditAmount(byCategory[key])}</span>
              </span>
            ))}
          </span>
        )
      }
    >
      {/* Taller than what is seen of it, so that the pointer finds it. */}
      <div className="mt-1 ml-5 py-1">
        <div className="forced-color-adjust-none flex h-1 rounded-full bg-accent">
          {membersTotal > 0 ? (
            used.map(({ key, color }) => (
              <span
                key={key}
                // Corners of their own: cutting every bar to its shape would slow down the scrolling of many.
                className="first:rounded-l-full last:rounded-r-full"
                style={{ backgroundColor: color, width: `${shareOf(byCategory[key], membersTotal)}%` }}
              />
            ))
          ) : (
            <span className="w-[1%] bg-accent-strong" />
          )}
        </div>
      </div>
    </Tooltip>
  );
}
