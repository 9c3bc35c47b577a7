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
  const { userId, fullName, email, pictureUrl, total } = member;
  const name = fullName ?? email ?? userId;
  const person = { userId, name: fullName, email, profilePictureUrl: pictureUrl };
  return (
    <div className="border-border border-b py-3 group-last/rows:last:border-b-0">
      <Button
        variant="base"
        size="fitContent"
        aria-expanded={isExpanded}
        className="flex w-full gap-2 text-sm active:translate-y-0 active:scale-100"
        onClick={() => setIsExpanded(!isExpanded)}
      >
        <ExpandChevron isExpanded={isExpanded} />
        <UserHoverCard {...person}>
          <UserAvatar size="lg" src={pictureUrl} fullName={name} alt="Profile" fallbackColorKey={userId} />
        </UserHoverCard>
        <span className="flex min-w-0 flex-1">
          <UserHoverCard {...person}>
            <span className="truncate font-medium">{name}</span>
          </UserHoverCard>
        </span>
        <span className="tabular-nums">{formatCredits(total)}</span>
      </Button>
      <MemberBar member={member} membersTotal={membersTotal} />
      {isExpanded && <MemberUsageBreakdown userId={userId} membersTotal={membersTotal} />}
    </div>
  );
}

function MemberBar({ member: { byCategory }, membersTotal }: MemberUsageRowProps) {
  const used = usageCategories.filter(({ key }) => byCategory[key] > 0);
  return (
    <Tooltip
      content={
        used.length > 0 && (
          <span className="grid gap-1 py-0.5">
            {used.map(({ key, label, color }) => (
              <span key={key} className="flex items-center gap-2">
                <span className="size-2 rounded-[2px]" style={{ backgroundColor: color }} />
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
        <div className="flex h-1 overflow-hidden rounded-full bg-accent">
          {membersTotal > 0 ? (
            used.map(({ key, color }) => (
              <span
                key={key}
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
