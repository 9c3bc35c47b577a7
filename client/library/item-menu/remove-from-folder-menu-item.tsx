/*
 * Adds a menu entry that takes one canvas out of its folder. The work is done by the function from
 * useRemoveFromFolder, which accepts a list, so the single canvas is wrapped in an array.
 */
import type { Canvas, Folder } from "@/api/types";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Icon } from "@/client/kit/icons/icon";
import { useRemoveFromFolder } from "@/client/library/bulk/use-move-canvases";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";

interface RemoveFromFolderMenuItemProps {
  readonly canvas: Canvas;
  /**
   * Only supplies the name shown in the label; the removal call receives the canvas alone.
   */
  readonly folder: Folder;
  readonly type: ItemMenuType;
}

export function RemoveFromFolderMenuItem({ canvas, folder, type }: RemoveFromFolderMenuItemProps) {
  // The message is passed as a function, so its text is put together when the hook calls it.
  const removeFromFolder = useRemoveFromFolder(
    () => `${capitalize(entityLabels.canvas)} removed from ${entityLabels.folder}`,
  );
  return (
    <ItemMenuItem
      type={type}
      analyticsId="remove-from-folder"
      analyticsCategory={type === "dropdown" ? "memo-item-dropdown" : "memo-item-context-menu"}
      onClick={() => void removeFromFolder([canvas])}
    >
      <Icon name="IconShareArrowDown" />
      <TruncatedText className="max-w-56">
        {`Remove from ${entityLabels.folder} (${folder.name})`}
      </TruncatedText>
    </ItemMenuItem>
  );
}
