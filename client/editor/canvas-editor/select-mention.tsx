import type { CanvasMentionTarget } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { mentionNotificationScope } from "@/client/core/mentions/audience";
import { getMentionSharePrompt } from "@/client/core/mentions/mention-share-prompt";
import type { useAlert } from "@/client/kit/overlays/global-alert";
import { MentionRecipients } from "@/client/kit/people/mention-recipients";
import type { CanvasApiCallbacks, SelectedMention } from "./canvas-api";

type Confirm = ReturnType<typeof useAlert>["showConfirmAlert"];

/**
 * Puts a mention into a canvas and lets the service notify whom it names. Whoever can't see the canvas is only added
 * to it if the writer wants that; everyone in the organization is mentioned with access or not at all.
 */
export function mentionSelection(
  canvasId: string,
  confirm: Confirm,
): NonNullable<CanvasApiCallbacks["onMentionSelected"]> {
  const params = { path: { canvas_id: canvasId } };
  return async (option, insert, isStillIntact) => {
    const body = targetOf(option);
    const scope = mentionNotificationScope(option);
    let share = false;
    if (scope !== "none") {
      const { data, error } = await apiClient.POST("/canvas/{canvas_id}/mentions/preflight", {
        params,
        body,
      });
      if (error) throw error;
      if (!isStillIntact()) return;
      if (!data.data.has_access) {
        share = await asksToShare(option, confirm);
        if (!share && scope === "organization") return;
      }
    }
    if (!insert()) return;
    const { error } = await apiClient.POST("/canvas/{canvas_id}/mentions", {
      params,
      body: { ...body, mention_id: option.mentionId, share },
    });
    if (error) throw error;
  };
}

function targetOf({ kind, target }: SelectedMention): CanvasMentionTarget {
  if (kind === "user") return { mentioned_user_id: target };
  if (kind === "group") return { mentioned_group_id: target };
  return { audience: target === "everyone" ? "everyone" : "here" };
}

function asksToShare(option: SelectedMention, confirm: Confirm): Promise<boolean> {
  const isOrganization = option.kind === "audience";
  const recipients = isOrganization ? [] : [option];
  const { title, ...texts } = getMentionSharePrompt(
    { kind: isOrganization ? "organization" : "recipients", recipients, canShare: true },
    "canvas",
  );
  return confirm(title, {
    ...texts,
    content: !isOrganization && <MentionRecipients recipients={recipients} />,
    confirmShortcut: "mod-enter",
    secondaryShortcut: isOrganization ? "backspace" : "enter",
    className: "max-w-[25rem]",
  });
}
