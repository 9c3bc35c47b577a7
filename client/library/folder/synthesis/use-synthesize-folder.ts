import { useQueryClient } from "@tanstack/react-query";
import { useApiMutation } from "@/client/core/api/queries";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { updateCachedDefaultChat } from "@/client/core/queries/chat-cache";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** Has the folder drawn together now and leads to the canvas in which that happens. */
export function useSynthesizeFolder(folderId: string) {
  const queryClient = useQueryClient();
  const navigateFromHere = useNavigateFromHere();
  const { mutate, isPending } = useApiMutation("post", "/folders/{folder_id}/synthesize", {
    onMutate: () => navigateFromHere(),
    onSuccess: ({ data: { canvas_id: canvasId } }, _, navigate) => {
      // The canvas begins a new chat each time.
      const archived_at = new Date().toISOString();
      updateCachedDefaultChat(queryClient, { canvasId, updater: (chat) => ({ ...chat, archived_at }) });
      void navigate({ to: "/m/$canvasId", params: { canvasId } });
    },
    onError: (error) => showErrorToast(error),
  });
  return { isPending, synthesize: () => mutate({ params: { path: { folder_id: folderId } } }) };
}
