import { useQueryClient } from "@tanstack/react-query";
import type { Canvas, Folder } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { Icon } from "@/client/kit/icons/icon";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";

interface RemoveFromFolderMenuItemProps {
  readonly canvas: Canvas;
  readonly folder: Folder;
  readonly type: ItemMenuType;
}

export function RemoveFromFolderMenuItem({ canvas, folder, type }: RemoveFromFolderMenuItemProps) {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("patch", "/canvas/{canvas_id}");
  const removeFromFolder = async () => {
    try {
      const params = { path: { canvas_id: canvas.id } };
      const { data } = await mutateAsync({ params, body: { folder_id: null } });
      toastInfo(`${capitalize(entityLabels.canvas)} removed from ${entityLabels.folder}`);
      syncCanvasCaches(queryClient, canvas, data);
    } catch (error) {
      showErrorToast(error);
    }
  };
  return (
    <ItemMenuItem
      type={type}
      analyticsId="remove-from-folder"
      analyticsCategory={type === "dropdown" ? "memo-item-dropdown" : "memo-item-context-menu"}
      onClick={() => void removeFromFolder()}
    >
      <Icon name="IconShareArrowDown" />
      <TruncatedText className="max-w-56">
        {`Remove from ${entityLabels.folder} (${folder.name})`}
      </TruncatedText>
    </ItemMenuItem>
  );
}
