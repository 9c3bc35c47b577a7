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
  return (
    <DropdownMenu>
      <Tooltip content="New chat">
        <DropdownMenuTrigger
          aria-label="New chat"
          size="iconXs"
          analyticsId="add-chat"
          analyticsCategory="canvas-chat"
        >
          <Icon name="IconPlusSmall" />
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent align="end">
        <DropdownMenuLabel>New chat</DropdownMenuLabel>
        <DropdownMenuSeparator />
        <DropdownMenuItem
          analyticsId="add-private-chat"
          analyticsCategory="canvas-chat"
          onSelect={createPrivateChat}
        >
          <ChatPrivacyLabel isShared={false}>Private</ChatPrivacyLabel>
        </DropdownMenuItem>
        <DropdownMenuItem
          analyticsId="add-shared-chat"
          analyticsCategory="canvas-chat"
          onSelect={createSharedChat}
        >
          <ChatPrivacyLabel isShared>Shared</ChatPrivacyLabel>
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
