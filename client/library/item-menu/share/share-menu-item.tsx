/*
 * Adds the share entry to a canvas's menu: a submenu when templates are enabled and the canvas may
 * be published, otherwise a single item. Both lead to the same share dialog, opened through
 * useShareDialog.
 */
import type { Canvas } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { canPublishAgentTemplate } from "@/client/things/publication/can-publish-agent-template";
import { useShareDialog } from "@/client/things/sharing/dialog/share-dialog-host";
import { ShareMenuAction } from "./share-menu-action";
import { ShareSubmenu } from "./share-menu-entries";

interface ShareMenuItemProps {
  readonly canvas: Canvas;
  readonly type?: "dropdown" | "contextMenu";
}

/** Opens the share dialog from a canvas's menu. */
export function ShareMenuItem({ canvas, type = "dropdown" }: ShareMenuItemProps) {
  const { features } = useFeaturesConfig();
  const openShareDialog = useShareDialog();
  // Hands over only the id, so the dialog does not depend on the canvas object this menu was drawn
  // with.
  const share = () => openShareDialog(canvas.id);
  const analyticsCategory = type === "dropdown" ? "canvas-item-dropdown" : "canvas-item-context-menu";

  // The same condition as in CanvasShareControl; change both together, or the menu and the page's
  // button will offer different choices for one canvas.
  if (features.agent_templates && canPublishAgentTemplate(canvas)) {
    return (
      <ShareSubmenu
        canvas={canvas}
        type={type}
        onShareAgent={share}
        analyticsCategory={analyticsCategory}
        // The dialog stands outside the menu and would open under it.
        keepMenuOpenOnShare={false}
      />
    );
  }
  return (
    <ShareMenuAction
      type={type}
      icon="IconPeopleAdd"
      analyticsId="share-canvas"
      analyticsCategory={analyticsCategory}
      onSelect={share}
    >
      Share...
    </ShareMenuAction>
  );
}
