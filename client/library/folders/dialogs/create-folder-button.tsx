/*
 * Offers one action, opening the dialog for a new folder, in three shapes for different places.
 * The variants share the same click handler and label and differ only in the markup around them.
 * Nothing is created here: the click hands a request to the folder dialog's host.
 */
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { SidebarMenuAction } from "@/client/kit/sidebar/sidebar-actions";
import { SidebarMenuSubButton, SidebarMenuSubItem } from "@/client/kit/sidebar/sidebar-sub-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useFolderDialog } from "./folder-dialog-host";

interface CreateFolderButtonProps {
  /** An icon at the end of a sidebar's heading, a page's button, or a row of a sidebar. */
  readonly variant?: "action" | "button" | "menu";
  readonly label?: string;
  readonly parentId?: string;
  readonly className?: string;
}

/** Asks for a new folder's name, creates it and offers to share it. */
export function CreateFolderButton({
  variant = "action",
  label = "New folder",
  parentId,
  className,
}: CreateFolderButtonProps) {
  const showDialog = useFolderDialog();
  // Without a `parentId` the request names no parent.
  const create = () => showDialog({ kind: "create", parentId });
  // Each variant returns from its own case and there is no default, so a new variant needs a case
  // here or the component draws nothing for it.
  switch (variant) {
    // Only an icon shows, so the label goes to the tooltip and to `aria-label`; without the latter
    // a screen reader would have no name for it.
    case "action":
      return (
        <Tooltip side="right" content={label}>
          <SidebarMenuAction aria-label={label} className={className} showOnHover onClick={create}>
            <Icon name="IconPlusLarge" size={14} />
          </SidebarMenuAction>
        </Tooltip>
      );
    case "button":
      return (
        <Button
          size="xs"
          className={className}
          analyticsId="create-folder"
          analyticsCategory="folders"
          onClick={create}
        >
          <Icon name="IconPlusLarge" />
          {label}
        </Button>
      );
    // Rendered as a real button because it acts and has no address to lead to. The caller's
    // classes come after the muted colour, so they can override it.
    case "menu":
      return (
        <SidebarMenuSubItem>
          <SidebarMenuSubButton
            className={cn("text-muted-foreground", className)}
            render={<button type="button" />}
            onClick={create}
          >
            <Icon name="IconPlusLarge" />
            <span>{label}</span>
          </SidebarMenuSubButton>
        </SidebarMenuSubItem>
      );
  }
}
