/*
 * Turns a template's raw fields into what the cards show, with a fallback for whatever is missing.
 */
import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { countOf } from "@/client/core/format/words";
import { renderCanvasCustomIcon } from "@/client/library/icons/canvas-icon";
import { getSkillIconColors } from "@/client/things/skill/skill-icon-colors";
import { getSkillInitials } from "@/client/things/skill/skill-name";

export function templateName({ title }: Canvas): string {
  return title || "Untitled automation";
}

/** What stands on a template's tile: its own icon, or the initials of its name. */
export function templateIcon(template: Canvas): ReactNode {
  // The initials come from the shown name, so an untitled template still has some. They are hidden
  // from screen readers.
  return (
    renderCanvasCustomIcon(template, "md") ?? (
      <span aria-hidden>{getSkillInitials(templateName(template))}</span>
    )
  );
}

export function templateIconColors({ id, title }: Canvas) {
  // A title of nothing but spaces is trimmed to an empty string, so the id picks the colors
  // instead.
  return getSkillIconColors(title?.trim() || id);
}

export function templateCreatorName({ creator }: Canvas): string {
  return (creator && userDisplayName(creator)) || "Unknown";
}

/** Nothing for what nobody has installed. */
export function formatInstallCount(count: number | null | undefined): string | null {
  // Zero counts as nothing too, as do null and undefined.
  if (!count) return null;
  return countOf(count, "install");
}
