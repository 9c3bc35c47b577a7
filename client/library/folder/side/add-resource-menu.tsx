/*
 * Offers a menu with two ways to add a resource: a file or a link. It holds no state of its own:
 * the caller keeps it open or closed, says whether an upload runs and gets a call for the entry
 * chosen. Both calls pass through afterClosing, which puts them off until the menu has dealt with
 * its own closing.
 */
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";

const ANALYTICS_CATEGORY = "folder-sidebar";

interface AddResourceMenuProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly onAddLink: () => void;
  readonly onAddFile: () => void;
  /**
   * Blocks only the file entry; a link can still be added while a file goes up.
   */
  readonly isUploading: boolean;
}

export function AddResourceMenu({
  open,
  onOpenChange,
  onAddLink,
  onAddFile,
  isUploading,
}: AddResourceMenuProps) {
  return (
    <DropdownMenu open={open} onOpenChange={onOpenChange}>
      <DropdownMenuTrigger
        variant="ghost"
        size="sm"
        analyticsId="folder-sidebar-resources-trigger"
        analyticsCategory={ANALYTICS_CATEGORY}
        className="-ml-2 px-2 font-normal text-secondary-foreground"
      >
        <Icon name="IconPlusLarge" size={14} className="text-icon-stroke" />
        Add resource
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        <DropdownMenuItem
          disabled={isUploading}
          analyticsId="folder-sidebar-resources-add-file"
          analyticsCategory={ANALYTICS_CATEGORY}
          onSelect={afterClosing(onAddFile)}
        >
          <Icon name="IconFileBend" />
          {isUploading ? "Uploading..." : "Add file..."}
        </DropdownMenuItem>
        <DropdownMenuItem
          analyticsId="folder-sidebar-resources-add-link"
          analyticsCategory={ANALYTICS_CATEGORY}
          onSelect={afterClosing(onAddLink)}
        >
          <Icon name="IconChainLink4" />
          Add link...
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/** The closing menu gives the focus back: what opens before that would lose it again. */
function afterClosing(act: () => void): () => void {
  // With no delay given, the timer runs act in a later task, after the select handler has
  // returned. A longer delay could do harm: browsers let a script open a file chooser only soon
  // after the user's click.
  return () => void setTimeout(act);
}
