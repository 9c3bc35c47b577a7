/*
 * Offers a private or a shared chat from a small menu and settles where the focus goes afterwards.
 * Both items go through one wrapper, which notes the choice, waits for the creation and acts on
 * its true or false. The note is a ref that the closing menu reads to decide whether its trigger
 * gets the focus back.
 */
import { useRef } from "react";
import { focusAfterWait } from "@/client/core/ui/focus-after-wait";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import {
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
} from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ChatPrivacyLabel } from "./chat-privacy";
import { useCreateChat } from "./use-create-chat";

export function NewChatMenu({ canvasId }: { readonly canvasId: string }) {
  const { createPrivateChat, createSharedChat } = useCreateChat(canvasId);
  const button = useRef<HTMLButtonElement>(null);
  // A ref and not state: finalFocus reads its value at the moment of closing, and changing it
  // needs no new drawing.
  const hasChosen = useRef(false);
  /** The new chat's composer gets the focus, which the closing menu would take back. */
  const choose = (create: () => Promise<boolean>) => async () => {
    // Set before the wait, since the menu may close while the request is still running.
    hasChosen.current = true;
    // No chat means no new composer to hold the focus, so it returns to the trigger. The creation
    // catches its own errors and answers false.
    if (!(await create())) focusAfterWait(button.current);
  };
  return (
    <DropdownMenu
      onOpenChange={(isOpen) => {
        // Without this reset, a menu closed without a choice would keep the focus from the trigger
        // because of an earlier choice.
        if (isOpen) hasChosen.current = false;
      }}
    >
      <Tooltip content="New chat">
        <DropdownMenuTrigger
          ref={button}
          aria-label="New chat"
          size="iconXs"
          analyticsId="add-chat"
          analyticsCategory="canvas-chat"
        >
          <Icon name="IconPlusSmall" />
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent align="end" finalFocus={() => !hasChosen.current}>
        <DropdownMenuLabel>New chat</DropdownMenuLabel>
        <DropdownMenuSeparator />
        <DropdownMenuItem
          analyticsId="add-private-chat"
          analyticsCategory="canvas-chat"
          onSelect={choose(createPrivateChat)}
        >
          <ChatPrivacyLabel isShared={false}>Private</ChatPrivacyLabel>
        </DropdownMenuItem>
        <DropdownMenuItem
          analyticsId="add-shared-chat"
          analyticsCategory="canvas-chat"
          onSelect={choose(createSharedChat)}
        >
          <ChatPrivacyLabel isShared>Shared</ChatPrivacyLabel>
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
