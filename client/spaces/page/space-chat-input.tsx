/*
 * Puts a chat composer at the foot of a space's page. The draft hook joins the text being written
 * with `start`, which is set up to open the new chat in split layout, with the space in its panel
 * and shared by the organization preset. The notice below the composer belongs to that preset, so
 * the two should change together.
 */
import { NewCanvasComposer } from "@/client/chat/new-canvas/new-canvas-composer";
import { useNewCanvasDraft } from "@/client/chat/new-canvas/use-new-canvas-draft";
import { organizationSharePreset } from "@/client/library/creation/organization-share-preset";
import { OrganizationVisibilityNotice } from "@/client/library/creation/organization-visibility-notice";
import { useStartChat } from "@/client/library/creation/use-start-chat";
import type { SpaceKey } from "@/client/things/connection/space-keys";

interface SpaceChatInputProps {
  readonly spaceKey: SpaceKey;
  readonly title: string;
}

/** Begins a chat about the space, which everybody in the organization can join. */
export function SpaceChatInput({ spaceKey, title }: SpaceChatInputProps) {
  const { start } = useStartChat({
    initialLayoutMode: "split",
    panelSpaceKey: spaceKey,
    permissions: organizationSharePreset,
  });
  // The key contains the space, so that each space has a draft of its own.
  const draft = useNewCanvasDraft(`draft:space-${spaceKey}`, start);
  return (
    <div className="mx-auto w-full max-w-2xl shrink-0 px-4.5 pt-2 pb-3">
      <NewCanvasComposer
        {...draft}
        placeholderOverride={`Ask about ${title.toLowerCase()}...`}
        analyticsCategory="spaces"
        submitAnalyticsId="space-chat-submit"
        inputAnalyticsId="space-chat-input"
      />
      <OrganizationVisibilityNotice />
    </div>
  );
}
