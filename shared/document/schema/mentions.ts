/*
 * Defines two inline atoms, one naming a person and one naming a group or an audience, and turns
 * their targets into short addresses and back. The attributes are marked `rendered: false`, so
 * `renderHTML` writes them by hand into data attributes, which `parseHTML` reads again; a name
 * changed on one side alone loses that value on the way through HTML. Page and plain text both
 * show what `mentionText` returns. The address readers match the whole address and give false for
 * anything else.
 */
import { Node } from "@tiptap/core";

const USER_ADDRESS = /^\/users\/(user_[a-z0-9]+)$/;
/**
 * `#group:group_a1` fills the first two captures, `#audience:here` the last two; no match fills
 * both pairs. `#audience:all` doesn't match.
 */
const AUDIENCE_ADDRESS = /^#(?:(group):(group_[a-z0-9]+)|(audience):(here|everyone))$/;

export interface UserMentionTarget {
  readonly userId: string;
}

/** A group by its id, or everyone with access to the canvas (`here`) or in the organisation (`everyone`). */
export interface AudienceMentionTarget {
  readonly kind: "audience" | "group";
  readonly target: string;
}

/** Names a person in the text. `mentionId` tells under which id the service recorded it. */
export const userMention = Node.create({
  name: "zr_user_mention",
  group: "inline",
  inline: true,
  atom: true,
  selectable: true,
  addAttributes: () => ({
    mentionId: { default: null, rendered: false },
    userId: { default: "", rendered: false },
    label: { default: "", rendered: false },
  }),
  parseHTML: () => [
    {
      tag: 'span[data-type="zr_user_mention"]',
      getAttrs: ({ dataset }) => ({
        mentionId: dataset.mentionId || null,
        userId: dataset.userId ?? "",
        label: dataset.mentionLabel ?? "",
      }),
    },
  ],
  renderHTML({ node }) {
    const { mentionId, userId, label } = node.attrs;
    const attributes = {
      "data-type": this.name,
      "data-mention-id": mentionId,
      "data-user-id": userId,
      "data-mention-label": label,
      class: this.name,
    };
    return ["span", attributes, mentionText({ label, id: userId })];
  },
  renderText: ({ node }) => mentionText({ label: node.attrs.label, id: node.attrs.userId }),
});

/** Names a group or an audience in the text. */
export const audienceMention = Node.create({
  name: "zr_audience_mention",
  group: "inline",
  inline: true,
  atom: true,
  selectable: true,
  addAttributes: () => ({
    mentionId: { default: null, rendered: false },
    kind: { default: "audience", rendered: false },
    target: { default: "", rendered: false },
    label: { default: "", rendered: false },
  }),
  parseHTML: () => [
    {
      tag: 'span[data-type="zr_audience_mention"]',
      getAttrs: ({ dataset }) => {
        // Puts the two data attributes together as an address, so that the same pattern checks
        // them. If they are absent, `#undefined:undefined` doesn't match, and the false that comes
        // back tells the parser that this rule doesn't apply to the span.
        const target = readAudienceAddress(`#${dataset.mentionKind}:${dataset.mentionTarget}`);
        return (
          target && { ...target, mentionId: dataset.mentionId || null, label: dataset.mentionLabel ?? "" }
        );
      },
    },
  ],
  renderHTML({ node }) {
    const { mentionId, kind, target, label } = node.attrs;
    const attributes = {
      "data-type": this.name,
      "data-mention-id": mentionId,
      "data-mention-kind": kind,
      "data-mention-target": target,
      "data-mention-label": label,
      class: this.name,
    };
    return ["span", attributes, mentionText({ label, id: target })];
  },
  renderText: ({ node }) => mentionText({ label: node.attrs.label, id: node.attrs.target }),
});

/** The text of a mention: its name, or its target's id when it has none. */
export function mentionText({ label, id }: { label: string; id: string }): string {
  return `@${label || id}`;
}

export function userMentionAddress({ userId }: UserMentionTarget): string {
  return `/users/${userId}`;
}

export function audienceMentionAddress({ kind, target }: AudienceMentionTarget): string {
  return `#${kind}:${target}`;
}

export function readUserAddress(address: string): UserMentionTarget | false {
  const userId = USER_ADDRESS.exec(address)?.[1];
  return userId !== undefined && { userId };
}

export function readAudienceAddress(address: string): AudienceMentionTarget | false {
  // Without a match, the empty list leaves every capture undefined, and the function ends in
  // false.
  const [, group, groupId, audience, target] = AUDIENCE_ADDRESS.exec(address) ?? [];
  if (group && groupId) return { kind: "group", target: groupId };
  return audience !== undefined && target !== undefined && { kind: "audience", target };
}
