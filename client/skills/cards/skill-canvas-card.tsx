/*
 * Turns a canvas into a SkillCard that links to it. The overlay, icon, colours, title and source
 * are worked out here from the canvas, while the picked props are passed through from the caller.
 * The readable title comes from skillTitle, which the actions menu of installed cards uses too, so
 * that both call a skill the same.
 */
import type { Canvas } from "@/api/types";
import { CoverLink } from "@/client/kit/basics/cover-link";
import { getSkillIconColors } from "@/client/things/skill/skill-icon-colors";
import { formatSkillName, UNTITLED_SKILL } from "@/client/things/skill/skill-name";
import { SkillCard, type SkillCardProps } from "./skill-card";
import { SkillIcon } from "./skill-icon";
import { SkillSourceLine } from "./skill-source-line";

interface SkillCanvasCardProps
  extends Pick<
    SkillCardProps,
    "titleTrailing" | "headerAction" | "description" | "meta" | "footer" | "className"
  > {
  readonly skill: Canvas;
  /** Of the card itself, which leads to the skill. */
  readonly analyticsId: string;
}

/** The card of a skill that has a canvas in the workspace. */
export function SkillCanvasCard({ skill, analyticsId, ...card }: SkillCanvasCardProps) {
  const title = skillTitle(skill);
  // Initials and colours are taken from the unformatted name, as on the directory's cards; only
  // the title is formatted for reading.
  const name = skill.title || UNTITLED_SKILL;
  return (
    <SkillCard
      {...card}
      overlay={
        <CoverLink
          to="/m/$canvasId"
          params={{ canvasId: skill.id }}
          data-tab-title={title}
          aria-label={`View ${title}`}
          analyticsId={analyticsId}
          analyticsCategory="skills"
        />
      }
      icon={<SkillIcon title={name} skill={skill} />}
      iconColors={getSkillIconColors(name)}
      title={title}
      source={<SkillSourceLine skill={skill} />}
    />
  );
}

/**
 * An empty title counts as untitled too, because || replaces the empty string as well as null.
 */
export function skillTitle({ title }: Pick<Canvas, "title">): string {
  return formatSkillName(title || UNTITLED_SKILL);
}
