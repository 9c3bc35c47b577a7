/*
 * Sums up the outcome of a submission in a box: its status, who decided, when and why. Parts that
 * are missing are replaced by words or left out.
 */
import type { AgentTemplatePublication } from "@/api/types";
import { useUsersByIds } from "@/client/core/queries/users";
import { STATUS_LOOKS } from "@/client/marketplace/reviews/publication/publication-status-badge";
import { personName } from "@/client/marketplace/reviews/publication/publication-texts";
import { useTimeLabel } from "@/client/things/publication/use-time-label";

interface ReviewDecisionSectionProps {
  readonly publication: AgentTemplatePublication;
}

/** Who decided on a submission, when and why. */
export function ReviewDecisionSection({ publication }: ReviewDecisionSectionProps) {
  const { status, decided_by_user_id: reviewerId, decided_at, decision_reason } = publication;
  const timeLabel = useTimeLabel();
  // A hook can't be skipped, so without a reviewer it is called with an empty list.
  const { usersById } = useUsersByIds(reviewerId ? [reviewerId] : []);
  // Three cases: no reviewer id reads as "automatically", a known one as "by" and the name, and an
  // id whose user isn't found, or not loaded yet, as "by Unknown user".
  const reviewer = reviewerId && (personName(usersById.get(reviewerId)) ?? "Unknown user");
  return (
    <section
      aria-label="Review decision"
      className="flex flex-col gap-1 rounded-lg bg-accent px-3 py-2.5 text-sm"
    >
      <div className="flex flex-wrap items-baseline justify-between gap-x-4">
        <p className="font-medium">
          {STATUS_LOOKS[status].label} {reviewer ? `by ${reviewer}` : "automatically"}
        </p>
        {decided_at && (
          <time dateTime={decided_at} className="text-secondary-foreground text-xs">
            {timeLabel(decided_at)}
          </time>
        )}
      </div>
      <p className="whitespace-pre-line text-secondary-foreground wrap-anywhere">
        {decision_reason || "No reason given"}
      </p>
    </section>
  );
}
