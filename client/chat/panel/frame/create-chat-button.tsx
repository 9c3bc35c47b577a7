/*
 * A button that creates a private chat on the given canvas and is disabled while its own request
 * runs, so a second click can't create another.
 */
import { Button } from "@/client/kit/buttons/button";
import { useCreateChat } from "./use-create-chat";

export function CreateChatButton({ canvasId }: { readonly canvasId: string }) {
  const { createPrivateChat, isPending } = useCreateChat(canvasId);
  return (
    <Button
      variant="secondary"
      size="sm"
      disabled={isPending}
      analyticsId="create-chat-empty-state"
      analyticsCategory="canvas-chat"
      onClick={createPrivateChat}
    >
      Create chat
    </Button>
  );
}
