/*
 * Creates a chat canvas and goes to it, without a recording and with the chat input focused.
 * `isCreating` spans the whole request: it disables the button, marks it as busy and makes a
 * further call return at once.
 */
import { useState } from "react";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";

/** Starts a chat on a canvas of its own. */
export function SidebarNewChatButton() {
  const { isMobile, setIsOpenOnMobile } = useSidebar();
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isCreating, setIsCreating] = useState(false);

  const startChat = async () => {
    if (isCreating) return;
    // Done before the request, so that the sheet doesn't cover the page while the canvas is being
    // made.
    if (isMobile) setIsOpenOnMobile(false);
    setIsCreating(true);
    await createCanvasAndNavigate({
      canvasType: "chat",
      autoStartRecording: false,
      focusChatInput: true,
    }).catch(() => {
      // The user has been told already, and can try again.
    });
    // Reached after a failure as well, because the catch above swallows the rejection. Otherwise
    // the button would stay disabled.
    setIsCreating(false);
  };

  return (
    <IconButton
      label="New chat"
      keyboardBinding={getShortcutBinding("newChat")}
      size="iconXs"
      className="size-7.5 text-icon-stroke"
      aria-busy={isCreating}
      disabled={isCreating}
      analyticsId="sidebar-new-chat"
      analyticsCategory="sidebar"
      onClick={startChat}
    >
      <Icon name="IconNotePencil" />
    </IconButton>
  );
}
