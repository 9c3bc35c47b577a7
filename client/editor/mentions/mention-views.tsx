/*
 * Draws mentions inside the editor through React. Each view takes its values from the node's
 * attributes and asks the canvas API of the page for a drawing. If the page offers no such
 * callback, or it returns null or undefined, PlainMention stands in. MentionPlace wraps either
 * result and carries the ids as data attributes.
 */
import { NodeViewWrapper, type ReactNodeViewProps, ReactNodeViewRenderer } from "@tiptap/react";
import type { ReactNode } from "react";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { audienceMention, mentionText, userMention } from "@/shared/document/schema/mentions";

/** The name of a person in the text, as the page draws it. */
export const userMentionView = userMention.extend({
  // Both the renderer and the wrapper in MentionPlace are spans, as a mention sits within a line
  // of text.
  addNodeView: () =>
    ReactNodeViewRenderer(UserMentionView, { as: "span", className: "zr_user_mention_node not-prose" }),
});

/** The name of a group or an audience in the text, as the page draws it. */
export const audienceMentionView = audienceMention.extend({
  addNodeView: () =>
    ReactNodeViewRenderer(AudienceMentionView, {
      as: "span",
      className: "zr_audience_mention_node not-prose",
    }),
});

function UserMentionView({ node, editor }: ReactNodeViewProps) {
  const { mentionId, userId, label } = node.attrs;
  // Looked up at each render, so a callback is used from the next render after it was set.
  const draw = getEditorCanvasApi(editor)?.api.renderUserMention;
  return (
    <MentionPlace mentionId={mentionId} userId={userId}>
      {draw?.({ userId, label }) ?? <PlainMention type="zr_user_mention" id={userId} label={label} />}
    </MentionPlace>
  );
}

function AudienceMentionView({ node, editor }: ReactNodeViewProps) {
  const { mentionId, kind, target, label } = node.attrs;
  const draw = getEditorCanvasApi(editor)?.api.renderAudienceMention;
  return (
    <MentionPlace mentionId={mentionId}>
      {draw?.({ kind, target, label }) ?? (
        <PlainMention type="zr_audience_mention" id={target} label={label} />
      )}
    </MentionPlace>
  );
}

interface MentionPlaceProps {
  /**
   * While null, the data attribute is left out altogether, as React drops undefined attributes.
   */
  readonly mentionId: string | null;
  readonly userId?: string;
  readonly children: ReactNode;
}

/**
 * The wrapper isn't editable, so the caret can't be put between the letters of a name.
 */
function MentionPlace({ mentionId, userId, children }: MentionPlaceProps) {
  return (
    <NodeViewWrapper
      as="span"
      contentEditable={false}
      draggable={false}
      data-user-id={userId}
      data-mention-id={mentionId ?? undefined}
    >
      {children}
    </NodeViewWrapper>
  );
}

interface PlainMentionProps {
  readonly type: string;
  /**
   * Stands in for the label in the spoken name when that is empty: the id "user_ben" is read as
   * "Mention user_ben".
   */
  readonly id: string;
  readonly label: string;
}

/**
 * The role makes a screen reader announce the label as one thing instead of reading the content.
 */
function PlainMention({ type, id, label }: PlainMentionProps) {
  return (
    <span className={type} role="img" aria-label={`Mention ${label || id}`}>
      {mentionText({ label, id })}
    </span>
  );
}
