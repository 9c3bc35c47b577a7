/*
 * Builds the four texts of the question from who lacks access, whether the writer may share the
 * canvas and where the mention stands. Each text is chosen by a function of its own, and these
 * share no state. They weigh the same facts in a different order, so a new kind or context has to
 * be considered in each of them.
 */
import type { MentionOption } from "./mention-options";

/** Somebody was mentioned who can't see the canvas: everyone in the organization, or the recipients. */
export interface MissingAccess {
  readonly kind: "organization" | "recipients";
  readonly recipients: readonly MentionOption[];
  readonly canShare: boolean;
}

/** Where the mention stands. In a private chat nobody is told of it. */
export type MentionContext = "canvas" | "private-chat" | "shared-chat";

export interface MentionSharePromptTexts {
  readonly title: string;
  readonly description: string;
  readonly confirmLabel: string;
  readonly cancelLabel: string;
}

/** What the writer is asked before a mention goes out that its target couldn't read. */
export function getMentionSharePrompt(
  missing: MissingAccess,
  context: MentionContext,
): MentionSharePromptTexts {
  return {
    title: titleOf(missing),
    description: describe(missing, context),
    confirmLabel: confirmLabelOf(missing, context),
    cancelLabel: cancelLabelOf(missing, context),
  };
}

function titleOf({ kind, recipients }: MissingAccess): string {
  if (kind === "organization") return "Share this Canvas with your organization?";
  // One recipient is called by label. Several, and also an empty list, get the general title.
  const [recipient, ...others] = recipients;
  if (recipient && others.length === 0) return `${recipient.label} cannot access this Canvas`;
  return "The mentioned groups and people cannot access this Canvas";
}

function describe({ kind, canShare }: MissingAccess, context: MentionContext): string {
  if (kind === "organization") {
    return canShare
      ? "Give everyone in your organization Viewer access and notify them about the mention."
      : "You need permission to share this Canvas before you can use @everyone.";
  }
  // Mentions in a private chat notify nobody, so this text tells the writer that the sharing
  // itself still sends a notification.
  if (context === "private-chat") {
    return "Adding them gives Viewer access and sends a Canvas sharing notification. Mentions in private chats do not send notifications.";
  }
  return canShare
    ? "Share this Canvas to notify them, or keep the mention without adding or notifying them."
    : "You need permission to share this Canvas. You can still keep the mention without adding or notifying them.";
}

function confirmLabelOf({ kind, recipients }: MissingAccess, context: MentionContext): string {
  // The canvas comes before the kind here: nothing is sent from it, so even sharing with the
  // organization reads "Share and notify".
  if (context === "canvas") return "Share and notify";
  if (kind === "organization") return "Share with organization and send";
  // A single group among the recipients is enough for the neutral label, because "viewer" or
  // "viewers" counts people. One user alone gives "Add as viewer and send", two users give "Add as
  // viewers and send".
  if (recipients.some((recipient) => recipient.kind === "group")) return "Share and send";
  return recipients.length === 1 ? "Add as viewer and send" : "Add as viewers and send";
}

function cancelLabelOf({ kind }: MissingAccess, context: MentionContext): string {
  // For the organization the label offers no way to go on without sharing, whatever the context.
  if (kind === "organization") return "Cancel";
  return context === "canvas" ? "Mention only" : "Send without adding";
}
