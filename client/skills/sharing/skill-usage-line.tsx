/*
 * Draws a card line with the number of times a skill was used, with a longer sentence in the
 * tooltip.
 */
import type { Canvas } from "@/api/types";
import { countOf } from "@/client/core/format/words";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { SkillCardLine } from "@/client/skills/cards/skill-card";

/** How often the assistant has used a skill, as far as that is known. */
export function SkillUsageLine({ skill: { usage_count: count } }: { readonly skill: Canvas }) {
  // The loose comparison catches null and undefined but lets 0 through: an unknown count draws
  // nothing, while a known zero says "Not used yet".
  if (count == null) return null;
  const times = countOf(count, "time");
  return (
    <SkillCardLine icon={<Icon name="IconThunder" size={14} />}>
      <Tooltip
        content={
          count === 0
            ? "This skill has not been used yet in your organization"
            : `This skill has been used ${times} in your organization`
        }
      >
        <span className="relative z-1 truncate tabular-nums">
          {count === 0 ? "Not used yet" : `Used ${times}`}
        </span>
      </Tooltip>
    </SkillCardLine>
  );
}
