import { useState } from "react";
import type { ComposerAction, SkillAction } from "./composer-action";

/** Chosen skills in the order of choosing; one that is there already isn't added again. */
export function withSelectedAction(
  actions: readonly SkillAction[],
  action: SkillAction,
): readonly SkillAction[] {
  return actions.some((other) => identityOf(other) === identityOf(action)) ? actions : [...actions, action];
}

export function withoutSelectedAction(
  actions: readonly SkillAction[],
  action: SkillAction,
): readonly SkillAction[] {
  return actions.filter((other) => other !== action);
}

export function selectedSkillActions(actions: readonly ComposerAction[]): SkillAction[] {
  return actions.filter((action) => action.type === "skill");
}

function identityOf({ canvasId, name }: SkillAction): string {
  return canvasId || name;
}

/** The skills chosen for a message, for composers that keep them in their own view. */
export function useSelectedActions() {
  const [selectedActions, replaceSelectedActions] = useState<readonly SkillAction[]>([]);
  return {
    selectedActions,
    addSelectedAction: (action: SkillAction) =>
      replaceSelectedActions((current) => withSelectedAction(current, action)),
    removeSelectedAction: (action: SkillAction) =>
      replaceSelectedActions((current) => withoutSelectedAction(current, action)),
    clearSelectedActions: () => replaceSelectedActions([]),
    replaceSelectedActions: (actions: readonly SkillAction[]) => replaceSelectedActions(actions),
  };
}
