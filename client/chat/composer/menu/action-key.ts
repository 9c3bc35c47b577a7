import type { ComposerAction } from "@/client/chat/composer/field/composer-action";

/** Tells an entry of the menu from all others, also after the list was searched anew. */
export function actionKey(action: ComposerAction): string {
  switch (action.type) {
    case "person":
      return `${action.mentionKind}:${action.mentionTargetId}`;
    case "skill":
      return `skill:${action.canvasId || action.name}`;
    case "resource":
      return `resource:${action.resource.href}`;
    case "add":
      return `add:${action.addActionKind}`;
    case "built_in":
      return `command:${action.name}`;
  }
}
