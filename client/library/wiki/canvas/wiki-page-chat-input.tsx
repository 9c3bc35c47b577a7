/*
 * Lets somebody ask about a wiki page and starts the chat in a new canvas. The outer component
 * provides the attachments of the page's canvas, and the inner one reads them, so a marked passage
 * travels with the question. Whether the page is open beyond its invited people decides both the
 * permissions of the new canvas and whether the notice about visibility is shown.
 */
import type { Canvas } from "@/api/types";
import { ComposerAttachmentsProvider } from "@/client/chat/composer/composer-attachments-provider";
import { NewCanvasComposer } from "@/client/chat/new-canvas/new-canvas-composer";
import { useNewCanvasDraft } from "@/client/chat/new-canvas/use-new-canvas-draft";
import { useComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import { organizationSharePreset } from "@/client/library/creation/organization-share-preset";
import { OrganizationVisibilityNotice } from "@/client/library/creation/organization-visibility-notice";
import { useChatAboutResource } from "@/client/library/creation/use-chat-about-resource";
import { isPublicGrant } from "@/client/things/sharing/model/grants";

interface WikiPageChatInputProps {
  readonly wikiPage: Canvas;
}

/** Begins a chat about a wiki page, in a canvas of its own, which those who can read the page can join. */
export function WikiPageChatInput({ wikiPage }: WikiPageChatInputProps) {
  // The provider has to stand above `ChatInput`, because `useComposerAttachments` reads from it.
  return (
    <ComposerAttachmentsProvider canvasId={wikiPage.id} canvasAnnotationsEnabled>
      <ChatInput wikiPage={wikiPage} />
    </ComposerAttachmentsProvider>
  );
}

function ChatInput({ wikiPage }: WikiPageChatInputProps) {
  const isShared = isOpenToOthers(wikiPage);
  // For a page with invited people only, no permissions are passed on. An empty title falls back
  // to "Wiki page" as the label.
  const { start } = useChatAboutResource(
    { kind: "canvas", id: wikiPage.id, label: wikiPage.title || "Wiki page" },
    isShared ? { permissions: organizationSharePreset } : undefined,
  );
  // The key holds the page's id, so each page has a draft of its own.
  const draft = useNewCanvasDraft(`draft:wiki-page-${wikiPage.id}`, start);
  const { attachments, deleteAttachment } = useComposerAttachments();
  // The composer shows one selection: the first annotation among the attachments. Removing it
  // there deletes the attachment.
  const selection = attachments.find((attachment) => attachment.type === "canvas_annotation");
  return (
    <div className="pt-2 pb-3">
      <NewCanvasComposer
        {...draft}
        placeholderOverride="Ask about this page..."
        {...(selection && {
          canvasSelection: { target: selection.target, onRemove: () => deleteAttachment(selection) },
        })}
        analyticsCategory="wiki-page"
        submitAnalyticsId="wiki-page-chat-submit"
        inputAnalyticsId="wiki-page-chat-input"
      />
      {isShared && <OrganizationVisibilityNotice />}
    </div>
  );
}

/** Whether more people can reach the page than those invited. */
function isOpenToOthers({ permissions = [] }: Canvas): boolean {
  // One grant to the organization or to the public is enough. A canvas that comes without
  // permissions counts as not open.
  return permissions.some((grant) => grant.grantee_type === "organization" || isPublicGrant(grant));
}
