/*
 * Shows an organisation's credits as a total, a bar and two figures, with a list of the single
 * grants below that opens on demand. The totals are worked out once from the usage summary, and
 * the level that comes with them picks the colour of the bar. The plan's and the bonus buckets are
 * joined into one list, and each row derives its own used amount from what was granted and what
 * remains.
 */
import { useState } from "react";
import type { CreditBucket, UsageSummary } from "@/api/types";
import { Collapsible, CollapsiblePanel, CollapsibleTrigger } from "@/client/kit/basics/collapsible";
import { cn } from "@/client/kit/cn";
import { creditBalance, creditsOf } from "./usage-data";
import { creditBucketLabel, formatCreditAmount, formatExpiry, formatShare } from "./usage-formats";

/**
 * Has to hold a class for each level that creditBalance can answer, or the bar would have no
 * colour.
 */
const LEVEL_CLASSES = { critical: "bg-destructive", high: "bg-warning", normal: "bg-primary" };

/** How much of the organisation's credits is used, and where they came from. */
export function CreditBalancePanel({ summary }: { readonly summary: UsageSummary }) {
  const { balance, used, granted, share, level } = creditBalance(summary);
  // Either list may be missing and then counts as empty. Plan buckets come before bonus buckets,
  // and that order is kept on screen.
  const buckets = [...(summary.plan_credit_buckets ?? []), ...(summary.bonus_credit_buckets ?? [])];
  // The bar stops at its full width while the text gets the share as it is: at 130 the bar is
  // filled to 100%. It is hidden from screen readers, as the figures below say the same in words.
  // Without buckets there is nothing to open, so the history is left out.
  return (
    <div className="flex flex-col gap-3 text-sm tabular-nums">
      <div className="flex items-center justify-between gap-4 font-medium">
        <span>Total credits</span>
        <span className="font-semibold text-xl">{formatCreditAmount(granted)}</span>
      </div>
      <div aria-hidden className="forced-color-adjust-none h-1.5 overflow-hidden rounded-full bg-accent">
        <div
          className={cn(
            "h-full rounded-full transition-[width] duration-300 motion-reduce:transition-none",
            LEVEL_CLASSES[level],
          )}
          style={{ width: `${Math.min(share, 100)}%` }}
        />
      </div>
      <div className="flex flex-wrap justify-between gap-x-4 gap-y-1">
        <span>
          {formatCreditAmount(used)} used{" "}
          <span className="text-secondary-foreground">({formatShare(share)}%)</span>
        </span>
        <span>{formatCreditAmount(balance)} remaining</span>
      </div>
      {buckets.length > 0 && <GrantHistory buckets={buckets} />}
    </div>
  );
}

function GrantHistory({ buckets }: { readonly buckets: readonly CreditBucket[] }) {
  // Kept here rather than in the panel, so that opening the list draws only the history anew.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Collapsible open={isOpen} onOpenChange={setIsOpen}>
      <CollapsibleTrigger analyticsId="usage-toggle-history" analyticsCategory="usage">
        {isOpen ? "Hide history" : "View history"}
      </CollapsibleTrigger>
      <CollapsiblePanel>
        <ul className="mt-3 divide-y divide-border border-border border-t">
          {buckets.map((bucket) => (
            <CreditBucketRow key={`${bucket.type} ${bucket.expires_at}`} bucket={bucket} />
          ))}
        </ul>
      </CollapsiblePanel>
    </Collapsible>
  );
}

function CreditBucketRow({ bucket }: { readonly bucket: CreditBucket }) {
  const granted = creditsOf(bucket.credits_granted);
  // The bucket is read for what was granted and what remains, so the used part is the difference:
  // 500 granted with 120 remaining shows 380 used of 500.
  const used = granted - creditsOf(bucket.credits_remaining);
  return (
    <li className="grid grid-cols-[4fr_3fr] items-center gap-4 py-3 last:pb-0">
      <div className="flex min-w-0 flex-col gap-0.5">
        <span>{creditBucketLabel(bucket.type)}</span>
        <span className="text-secondary-foreground text-xs">Expires {formatExpiry(bucket.expires_at)}</span>
      </div>
      <span className="text-right">
        <span className="font-semibold">{formatCreditAmount(used)}</span>{" "}
        <span className="text-secondary-foreground">/ {formatCreditAmount(granted)}</span>
      </span>
    </li>
  );
}
