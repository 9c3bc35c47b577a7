/*
 * Gathers what a canvas editor asks of the page around it: files, previews, people, mentions,
 * options to choose from and messages about errors. The record is a single constant, so its
 * functions take the ids they need as arguments, and loaded canvases and users go through the
 * app's query cache rather than being kept here. Checking a skill's frontmatter is bound to one
 * canvas, so a separate function makes that callback for a given id.
 */
import { apiClient } from "@/client/core/api/api-client";
import { appEvents } from "@/client/core/api/app-events";
import { appQueryClient } from "@/client/core/api/queries";
import { uploadServiceFile } from "@/client/core/api/upload";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { userDisplayName } from "@/client/core/format/people";
import { canvasTextQueryOptions, JUST_LOADED_MS } from "@/client/core/queries/canvases";
import { fetchUsersByIds } from "@/client/core/queries/users";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { ChatMentionToken } from "@/client/kit/people/chat-mention-token";
import { UserMention } from "@/client/kit/people/user-mention";
import { downloadStoredFile } from "@/client/previews/files/stored-files";
import { getIntegrationConnectUrl } from "@/client/things/connection/org-channel-systems";
import { env } from "@/shared/env/page-env";
import { userMentionToken } from "@/shared/mentions/mention-tokens";
import type { CanvasApiCallbacks } from "./canvas-api";
import { fetchCanvasHistoryReferences } from "./history-references";
import { fetchActionItemOptions, fetchChannelOptions } from "./option-lists";
import { textExcerpt } from "./text-excerpt";

/** The page's functions that are the same for the editors of every canvas. */
export const canvasCallbacks: CanvasApiCallbacks = {
  // The message is shown in either case. Only undefined counts as "no error": a null would still
  // be reported.
  onError(message, error) {
    showErrorToast(message);
    if (error !== undefined) reportException(error);
  },

  // Without a callback the `onProgress` key is left out altogether rather than passed as
  // undefined.
  uploadFile: (file, onProgress) => uploadServiceFile(file, { ...(onProgress && { onProgress }) }),

  downloadFile: downloadStoredFile,

  // Encoding keeps the id a single path segment: "a/b" becomes "a%2Fb".
  getInlineFileUrl: (fileId) => `${env.KORVEL_API_BASE_URL}/files/${encodeURIComponent(fileId)}/view`,

  async fetchCanvasPreview(canvasId) {
    // Others may be writing there, of which nobody tells this window.
    const query = { ...canvasTextQueryOptions(canvasId), staleTime: JUST_LOADED_MS };
    // A load younger than JUST_LOADED_MS is answered from the cache, an older one is fetched
    // again. A failed load rejects, so callers must be ready for that.
    const { data } = await appQueryClient.fetchQuery(query);
    return { title: data.title ?? "", excerpt: textExcerpt(data.content ?? "") };
  },

  fetchCanvasHistoryReferences,

  fetchActionItemOptions,

  fetchChannelOptions,

  getIntegrationConnectUrl,

  // The result is keyed by user id. Somebody the lookup doesn't return has no entry, so callers
  // can't count on one for each id they asked for. A null picture becomes undefined.
  async fetchUserPreviews(userIds) {
    const users = await fetchUsersByIds(appQueryClient, userIds);
    return new Map(
      [...users].map(([id, user]) => [
        id,
        { name: userDisplayName(user), profilePictureUrl: user.profile_picture_url ?? undefined },
      ]),
    );
  },

  renderUserMention: ({ userId, label }) => (
    <UserMention
      userId={userId}
      fallbackLabel={label}
      analyticsCategory="canvas-mention"
      className="zr_user_mention"
    />
  ),

  renderAudienceMention: ({ kind, target, label }) => (
    <ChatMentionToken
      token={{ kind, target, fallbackLabel: label, token: userMentionToken(kind, target, label) }}
      className="zr_audience_mention"
    />
  ),

  openAgentTriggerDialog: (payload) => appEvents.emit("open-agent-trigger-dialog", payload),
};

/** Asks the service what is wrong with the first lines of a skill. */
export function skillValidation(canvasId: string): CanvasApiCallbacks["validateSkillFrontmatter"] {
  return async (frontmatter, signal) => {
    const { data, error } = await apiClient.POST("/canvas/{canvas_id}/frontmatter/validate", {
      params: { path: { canvas_id: canvasId } },
      body: frontmatter,
      signal,
    });
    // The client hands a refusal back as a value; throwing it makes the promise reject, so that a
    // caller can't take a failed check for a result.
    if (error) throw error;
    return data.data;
  };
}
