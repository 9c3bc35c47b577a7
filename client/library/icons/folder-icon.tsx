import { ItemIcon } from "./item-icon";

interface FolderIconProps {
  readonly icon?: string | null | undefined;
  readonly iconUrl?: string | null | undefined;
  readonly filled?: boolean;
  readonly className?: string;
}

/** A folder's own emoji, icon or picture, or the sign of folders. */
export function FolderIcon(props: FolderIconProps) {
  return <ItemIcon fallback="IconFolder2" {...props} />;
}
