import type { Group, User } from "@/api/types";
import type { ResourceLink } from "@/client/core/links/resource-links";
import type { MentionKind } from "@/shared/mentions/mention-tokens";

interface ActionTexts {
  readonly name: string;
  readonly description: string;
}

/** A skill that the assistant uses for the message. */
export interface SkillAction extends ActionTexts {
  readonly type: "skill";
  /** The skill's own canvas. */
  readonly canvasId: string;
  readonly creator?: string;
  readonly submitOnSelect: false;
}

/** An entry of the menu that opens while somebody writes a message. */
export type ComposerAction =
  | SkillAction
  | (ActionTexts & {
      readonly type: "built_in";
      /** The command runs as soon as it is chosen. */
      readonly submitOnSelect: boolean;
    })
  | (ActionTexts & {
      readonly type: "person";
      readonly mentionKind: MentionKind;
      readonly mentionToken: string;
      readonly mentionTargetId: string;
      readonly user?: User;
      readonly group?: Group;
    })
  | (ActionTexts & { readonly type: "resource"; readonly resource: ResourceLink })
  | (ActionTexts & { readonly type: "add"; readonly addActionKind: "files" });
