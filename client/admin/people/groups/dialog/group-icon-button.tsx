/*
 * Shows a group's icon on a button that opens a picker, and reports each choice to the parent. The
 * only state here is whether the popover is open; the picture on the button comes back through the
 * icon and iconUrl props. Picking or clearing an icon closes the popover, while an upload goes
 * straight to onChange and leaves it open.
 */
import { useState } from "react";
import { GROUPS_CATEGORY } from "@/client/admin/people/groups/groups-category";
import { ImageUploader } from "@/client/kit/files/image-uploader";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { IconEmojiPicker } from "@/client/kit/pickers/icon-emoji-picker";

/** An icon or emoji, an uploaded picture, or nothing at all. */
export interface GroupIconChoice {
  /**
   * Excludes an uploaded picture: choosing an icon sets both file fields to null, and an upload
   * sets this to null.
   */
  readonly icon: string | null;
  readonly iconFileId: string | null;
  /**
   * Only for drawing the picture. Saving sends icon and iconFileId and leaves this out.
   */
  readonly iconUrl: string | null;
}

/**
 * A real choice, unlike undefined: saving it sends null for both icon fields, where undefined
 * sends neither and the group keeps its icon.
 */
export const NO_ICON: GroupIconChoice = { icon: null, iconFileId: null, iconUrl: null };

interface GroupIconButtonProps extends Pick<GroupIconChoice, "icon" | "iconUrl"> {
  readonly onChange: (choice: GroupIconChoice) => void;
  readonly disabled?: boolean;
}

/** Shows what stands for a group, and lets people choose something else. */
export function GroupIconButton({ icon, iconUrl, onChange, disabled = false }: GroupIconButtonProps) {
  const [isOpen, setIsOpen] = useState(false);
  const choose = (choice: GroupIconChoice) => {
    setIsOpen(false);
    onChange(choice);
  };
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        variant="outline"
        size="icon"
        disabled={disabled}
        aria-label="Set group icon"
        analyticsId="group-icon-trigger"
        analyticsCategory={GROUPS_CATEGORY}
        // As high as the field beside it, with its edge.
        className="size-9 border-border-strong text-icon-stroke shadow-button"
      >
        <GroupIcon icon={icon} iconUrl={iconUrl} className={iconUrl ? "size-6" : undefined} />
      </PopoverTrigger>
      <PopoverContent align="start" className="w-auto p-0">
        <IconEmojiPicker
          value={icon}
          imageSelected={iconUrl !== null}
          onValueChange={(value) => choose({ ...NO_ICON, icon: value })}
          onValueClear={() => choose(NO_ICON)}
          clearDisabled={!icon && !iconUrl}
          imageTabContent={
            <ImageUploader
              imageUrl={iconUrl}
              onUpload={(fileId, url) => onChange({ icon: null, iconFileId: fileId, iconUrl: url })}
              analyticsIdPrefix="group-icon"
              analyticsCategory={GROUPS_CATEGORY}
              altText="Uploaded group icon"
              showRequirements
              dropzone
              className="h-40"
            />
          }
        />
      </PopoverContent>
    </Popover>
  );
}
