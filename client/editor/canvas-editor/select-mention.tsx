/*
 * Takes a chosen mention through up to four steps: asking the service about access, asking the
 * writer about sharing, inserting, and recording. Each can end the course, and the record comes
 * last so that the service hears only of mentions that are in the text.
 */
import type { ReactNode } from "react";
import type { Canvas, CanvasMentionTarget } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { appQueryClient } from "@/client/core/api/queries";
import { mentionNotificationScope } from "@/client/core/mentions/audience";
import { getMentionSharePrompt } from "@/client/core/mentions/mention-share-prompt";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { followTyping } from "@/client/core/ui/follow-typing";
import type { useAlert } from "@/client/kit/overlays/global-alert";
import { MentionRecipients } from "@/client/kit/people/mention-recipients";
import type { CanvasApiCallbacks, SelectedMention } from "./canvas-api";
import { MentionOnlyRecipientSummary } from "./mention-only-recipient-summary";

type Alerts = Pick<ReturnType<typeof useAlert>, "showAlert" | "showConfirmAlert">;

/**
 * Puts a mention into a canvas and lets the service notify whom it names. Whoever can't see the canvas is only added
 * to it if the writer wants that; everyone in the organization is mentioned with access or not at all.
 */
export function mentionSelection(
  canvas: Pick<Canvas, "id" | "current_permission_level">,
  alerts: Alerts,
): NonNullable<CanvasApiCallbacks["onMentionSelected"]> {
  const canShare = canvas.current_permission_level === "owner";
  const params = { path: { canvas_id: canvas.id } };
  return async (option, insert, isStillIntact) => {
    const body = targetOf(option);
    const scope = mentionNotificationScope(option);
    let share = false;
    if (scope !== "none") {
      // Begun before the request, so that typing during it can count. The pause is awaited only if
      // an alert is about to open.
      const pause = followTyping();
      const { data, error } = await apiClient.POST("/canvas/{canvas_id}/mentions/preflight", {
        params,
        body,
      });
      if (error) throw error;
      if (!data.data.has_access) await pause();
      // The request and the pause both take time in which the text can change. Checked here, no
      // alert opens for a mention that has lost its place.
      if (!isStillIntact()) return;
      if (!data.data.has_access) {
        share = await asksToShare(option, canShare, alerts);
        // A person or group goes on with `share` false and is mentioned without access.
        if (!share && scope === "organization") return;
      }
    }
    // The alert may have stood open for long, so `insert` has its own say, and on false the
    // service isn't told.
    if (!insert()) return;
    const { error } = await apiClient.POST("/canvas/{canvas_id}/mentions", {
      params,
      body: { ...body, mention_id: option.mentionId, share },
    });
    // The mention is already in the text by now and isn't taken out again here.
    if (error) throw error;
    if (share) void appQueryClient.invalidateQueries({ queryKey: canvasQueryOptions(canvas.id).queryKey });
  };
}

function targetOf({ kind, target }: SelectedMention): CanvasMentionTarget {
  if (kind === "user") return { mentioned_user_id: target };
  if (kind === "group") return { mentioned_group_id: target };
  // Any audience other than `everyone` is sent as `here`.
  return { audience: target === "everyone" ? "everyone" : "here" };
}

async function asksToShare(option: SelectedMention, canShare: boolean, alerts: Alerts): Promise<boolean> {
  const isOrganization = option.kind === "audience";
  const recipients = isOrganization ? [] : [option];
  const { title, ...texts } = getMentionSharePrompt(
    { kind: isOrganization ? "organization" : "recipients", recipients, canShare },
    "canvas",
  );
  // For the organization `content` is false, which React draws as nothing.
  const look = {
    content: !isOrganization && whomItMisses(option),
    className: "max-w-[25rem]",
  };
  // Whoever can't share has nothing to decide: the one button bears the label that would otherwise
  // cancel, and the answer is false however the alert is closed.
  if (!canShare) {
    const { description, cancelLabel } = texts;
    await alerts.showAlert(title, { ...look, description, confirmLabel: cancelLabel });
    return false;
  }
  // Declining is on backspace for the organization, where it drops the mention, and on enter for
  // others, where the mention stays.
  return alerts.showConfirmAlert(title, {
    ...texts,
    ...look,
    confirmShortcut: "mod-enter",
    secondaryShortcut: isOrganization ? "backspace" : "enter",
  });
}

function whomItMisses(option: SelectedMention): ReactNode {
  const { kind, target, label } = option;
  if (kind === "user") return <MentionOnlyRecipientSummary userId={target} label={label} />;
  return <MentionRecipients recipients={[option]} />;
}
