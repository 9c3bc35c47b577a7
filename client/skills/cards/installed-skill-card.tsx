/*
 * Fills the slots of SkillCanvasCard for a skill the user has: marks behind the title, a menu at
 * the top right, usage and sharing lines at the foot. The same skill object goes to each part, and
 * the marks defined here appear only when it is force installed or its frontmatter has errors. The
 * only state kept here is the menu's memory of having been opened. Deleting is left to the caller,
 * whose callback passes through the card and the menu to the entries.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { capitalize } from "@/client/core/format/words";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import type { SkillInstallersLineProps } from "@/client/skills/sharing/skill-installers-line";
import { SkillSharingLine } from "@/client/skills/sharing/skill-sharing-line";
import { SkillUpdateIndicator } from "@/client/skills/sharing/skill-sync-control";
import { SkillUsageLine } from "@/client/skills/sharing/skill-usage-line";
import { SkillCanvasCard, skillTitle } from "./skill-canvas-card";

interface InstalledSkillCardProps extends SkillInstallersLineProps {
  /**
   * Handed on untouched to the menu's entries; nothing here calls it, and when it is left out they
   * get undefined.
   */
  readonly onDelete?: () => void;
  readonly className?: string;
}

/** A skill that the user has: how it does, and what can be done with it. */
export function InstalledSkillCard({ skill, usersById, onDelete, className }: InstalledSkillCardProps) {
  return (
    <SkillCanvasCard
      skill={skill}
      analyticsId="view-skill"
      className={className}
      titleTrailing={
        <>
          {skill.force_installed && <ForceInstalledMark />}
          <FrontmatterMark errors={skill.frontmatter_errors} />
          <SkillUpdateIndicator skill={skill} />
        </>
      }
      headerAction={<ActionsMenu skill={skill} onDelete={onDelete} />}
      meta={
        <>
          <SkillUsageLine skill={skill} />
          <SkillSharingLine skill={skill} usersById={usersById} />
        </>
      }
    />
  );
}

/**
 * The span's relative z-1 lifts it above the link that covers the card, so that hovering reaches
 * the tooltip.
 */
function ForceInstalledMark() {
  const text = "This skill has been installed for you by an admin in your organization.";
  return (
    <Tooltip content={text}>
      <span role="img" aria-label={text} className="relative z-1 flex shrink-0 text-icon-stroke">
        <Icon name="IconShield" size={14} filled />
      </span>
    </Tooltip>
  );
}

/** What is wrong with what the skill says of itself. */
function FrontmatterMark({ errors }: { readonly errors: Canvas["frontmatter_errors"] }) {
  // Missing, null and empty errors all mean no mark.
  if (!errors?.length) return null;
  // Two errors give two lines in the tooltip, where whitespace-pre-line keeps the break, but one
  // run of text with a blank between them in the label for screen readers.
  const lines = errors.map(({ field, message }) => `${capitalize(field)}: ${message}`);
  return (
    <Tooltip content={<span className="whitespace-pre-line">{lines.join("\n")}</span>}>
      <span role="img" aria-label={lines.join(" ")} className="relative z-1 flex shrink-0 text-warning">
        <Icon name="IconTriangleExclamation" size={14} />
      </span>
    </Tooltip>
  );
}

function ActionsMenu({ skill, onDelete }: Pick<InstalledSkillCardProps, "skill" | "onDelete">) {
  // Entries open dialogs of their own, which go on after the menu has closed.
  const [wasOpened, setWasOpened] = useState(false);
  // The handler runs on closing as well as on opening and sets true both times, so the flag never
  // falls back while the card is mounted. Until the first opening keepMounted is false, which
  // spares a long list the contents of menus nobody has used.
  return (
    <DropdownMenu onOpenChange={() => setWasOpened(true)}>
      <DropdownMenuTrigger
        size="iconXs"
        aria-label={`Actions for ${skillTitle(skill)}`}
        analyticsId="skill-actions"
        analyticsCategory="skills"
        className="-mt-0.5 -mr-1"
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" keepMounted={wasOpened}>
        <CanvasItemMenuItems canvas={skill} type="dropdown" onDelete={onDelete} />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
