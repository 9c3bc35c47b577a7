/*
 * Draws a removable chip for each skill among the given actions, and nothing at all when there is
 * none. It keeps no state: the owner passes the list and takes a skill out of it when told to. A
 * click on a chip's name opens the canvas of the skill, if it has one.
 */
import { useRouter } from "@tanstack/react-router";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { ComposerAction, SkillAction } from "./composer-action";
import { selectedSkillActions } from "./selected-actions";

interface SelectedSkillChipsProps {
  /**
   * May hold actions of other types as well; they are filtered out before drawing.
   */
  readonly actions: readonly ComposerAction[];
  /**
   * Receives the same object that stands in `actions`, not a copy. Removal through
   * `withoutSelectedAction` relies on that, as it compares by reference.
   */
  readonly onRemove: (action: SkillAction) => void;
  readonly analyticsCategory: string;
  readonly className?: string;
}

/** The skills that the assistant is to use for the message. */
export function SelectedSkillChips({
  actions,
  onRemove,
  analyticsCategory,
  className,
}: SelectedSkillChipsProps) {
  // With `warn: false` the chips can also be drawn where no router is provided; a click on a name
  // then does nothing.
  const router = useRouter({ warn: false });
  const skills = selectedSkillActions(actions);
  // Must stay below the hook: React needs the same hooks in each render, whether or not there are
  // skills.
  if (skills.length === 0) return null;
  const open = ({ canvasId }: SkillAction) => {
    if (canvasId) void router?.navigate({ to: "/canvas/$canvasId", params: { canvasId } });
  };
  return (
    <div className={cn("flex flex-wrap gap-1.5", className)}>
      {skills.map((skill) => (
        <span
          key={skill.canvasId || skill.name}
          className="flex h-7 min-w-0 items-center rounded-full border border-border bg-elevation-1 pr-1 text-sm"
        >
          <Tooltip content={skill.description} side="top">
            <Button
              variant="base"
              size="fitContent"
              analyticsId="open-skill-command"
              analyticsCategory={analyticsCategory}
              onClick={() => open(skill)}
              className={cn(
                "h-full min-w-0 shrink gap-1.5 rounded-full px-2 text-sm",
                // Those that come with the service have no canvas to open.
                !skill.canvasId && "cursor-default active:scale-100",
              )}
            >
              <Icon name="IconBuildingBlocks" size={14} className="shrink-0 text-icon-stroke" />
              <span className="truncate">{skill.name}</span>
            </Button>
          </Tooltip>
          <Button
            variant="ghost"
            size="fitContent"
            aria-label={`Remove ${skill.name}`}
            analyticsId="remove-skill-command"
            analyticsCategory={analyticsCategory}
            onClick={() => onRemove(skill)}
            className="size-5 rounded-full"
          >
            <Icon name="IconCrossSmall" size={12} />
          </Button>
        </span>
      ))}
    </div>
  );
}
