/*
 * Lists an automation's triggers and, below them, its next run, model, run-as user, creator,
 * sharing and credits. The trigger items come ready from the caller, while the next run is worked
 * out from the blueprint. Model and sharing values are given the canvas, the credits row the
 * blueprint's id. The two small components at the end choose what to show when a run time or a
 * run-as user is missing.
 */
import type { Canvas, PromptBlueprint } from "@/api/types";
import type { AutomationTriggerItem } from "@/client/automations/shared/automation-trigger-items";
import { nextScheduledRun } from "@/client/automations/shared/next-scheduled-run";
import { formatDateParts } from "@/client/core/format/format-dates";
import { userDisplayName } from "@/client/core/format/people";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Card } from "@/client/kit/basics/card";
import { DetailList, DetailRow } from "@/client/kit/basics/detail-list";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserHoverCardForUser } from "@/client/kit/people/user-hover-card";
import { AgentCreditsRow } from "./agent-credits-row";
import { AgentModelValue } from "./agent-model-value";
import { AgentSharedWithValue } from "./agent-shared-with-value";
import { TriggerDetail } from "./trigger-detail";

interface AgentDetailsPanelProps {
  readonly canvas: Canvas;
  readonly blueprint: PromptBlueprint;
  /**
   * Each item's id serves as its React key, so ids must be unique within the list. An empty list
   * shows a note in place of the heading.
   */
  readonly triggerItems: readonly AutomationTriggerItem[];
}

/** What starts an automation, as whom it works and what it costs. */
export function AgentDetailsPanel({ canvas, blueprint, triggerItems }: AgentDetailsPanelProps) {
  // May be absent: the "Created by" row then keeps its label with nothing beside it.
  const { creator } = canvas;
  return (
    <Card render={<section />} aria-label="Details">
      <h2 className="font-medium text-secondary-foreground text-xs">Details</h2>
      {triggerItems.length > 0 ? (
        <>
          <h3 className="mt-2 text-secondary-foreground text-xs">Triggers</h3>
          <ul className="mt-1.5 mb-2 flex flex-col gap-2">
            {triggerItems.map((item) => (
              <TriggerDetail key={item.id} item={item} />
            ))}
          </ul>
        </>
      ) : (
        <p className="my-2 text-muted-foreground text-xs">No triggers added</p>
      )}
      <DetailList values="end" className="[&_dt]:text-xs [&_dt]:leading-5">
        <DetailRow label="Next run" align="start">
          <AgentNextRunValue nextRunAt={nextScheduledRun(blueprint)} />
        </DetailRow>
        <DetailRow label="Model">
          <AgentModelValue canvas={canvas} />
        </DetailRow>
        <DetailRow label="Run as">
          <AgentRunAsValue blueprint={blueprint} creator={creator} />
        </DetailRow>
        <DetailRow label="Created by">
          {creator && (
            <UserHoverCardForUser user={creator}>
              <span className="flex min-w-0 items-center gap-1.5">
                <UserAvatar
                  size="md"
                  src={creator.profile_picture_url}
                  fullName={userDisplayName(creator)}
                  alt="Creator"
                  fallbackColorKey={creator.id}
                />
                <span className="truncate">{creator.full_name}</span>
              </span>
            </UserHoverCardForUser>
          )}
        </DetailRow>
        <DetailRow label="Shared with" align="start">
          <AgentSharedWithValue canvas={canvas} />
        </DetailRow>
        <DetailRow label="Credits used" align="start">
          <AgentCreditsRow blueprintId={blueprint.id} />
        </DetailRow>
      </DetailList>
    </Card>
  );
}

function AgentNextRunValue({ nextRunAt }: { readonly nextRunAt: string | undefined }) {
  // Called before the early return below, because hooks must run in the same order on each render.
  const uses24HourClock = useUses24HourClock();
  // Covers both a missing time and an empty one, neither of which could be formatted.
  if (!nextRunAt) return "Nothing scheduled";
  const { timeText, relativeText } = formatDateParts(nextRunAt, uses24HourClock);
  // The exact time is preferred and the relative one goes beneath it. If timeText is empty,
  // relativeText takes the main line and the second is dropped; if both are equal, the text is
  // shown once. The dateTime attribute keeps the unformatted value.
  return (
    <span className="flex flex-col items-end">
      <time dateTime={nextRunAt}>{timeText || relativeText}</time>
      {timeText && relativeText && timeText !== relativeText && (
        <span className="text-muted-foreground text-xs">{relativeText}</span>
      )}
    </span>
  );
}

interface AgentRunAsValueProps {
  readonly blueprint: PromptBlueprint;
  /**
   * Needed to tell whether the run-as user is also the creator; it can be missing, as on the
   * canvas.
   */
  readonly creator: Canvas["creator"];
}

function AgentRunAsValue({ blueprint: { run_as_user: person }, creator }: AgentRunAsValueProps) {
  // Without a fixed user there is no profile to draw, so plain text is returned before person is
  // read.
  if (!person) return "Invoker";
  // With no creator the right side is undefined, which an id does not equal, so the result is
  // false.
  const isCreator = person.id === creator?.id;
  // An empty name falls back by identity: "Creator" if the ids match, otherwise "Bot". The same
  // name goes to the avatar and the visible text.
  const name = person.full_name || (isCreator ? "Creator" : "Bot");
  return (
    <UserHoverCardForUser user={person}>
      <span className="flex min-w-0 items-center gap-1.5">
        <UserAvatar
          size="md"
          src={person.profile_picture_url}
          fullName={name}
          alt="Run as user"
          fallbackColorKey={person.id}
        />
        <span className="truncate">
          {name}
          {isCreator && " (creator)"}
        </span>
      </span>
    </UserHoverCardForUser>
  );
}
