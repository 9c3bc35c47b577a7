/*
 * Draws one line that names the activated skill. The name is a link when the event has an address,
 * with the link's props coming from checkedLink, and plain text otherwise; a long line is cut off
 * with an ellipsis.
 */
import type { SkillActivatedEvent } from "@/api/types";
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";

interface SkillActivatedProps {
  readonly event: SkillActivatedEvent;
}

/** Tells which skill the assistant took up. */
export function SkillActivated({ event: { resource_name: name, url } }: SkillActivatedProps) {
  return (
    <span className="min-w-0 truncate">
      Skill activated:{" "}
      {url ? (
        <ExternalLink
          {...checkedLink(url)}
          analyticsId="skill-activated-link"
          analyticsCategory="canvas-chat"
          className="font-normal text-sm"
        >
          {name}
        </ExternalLink>
      ) : (
        name
      )}
    </span>
  );
}
