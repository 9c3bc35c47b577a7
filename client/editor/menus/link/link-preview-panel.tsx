/*
 * Draws the address as a link to follow, with buttons to edit and remove it. It keeps no state and
 * runs no editor command: both buttons only call back to the owner. The text shown is the address
 * as written, while the place a click leads to is resolved from it with the kind of client and the
 * web base address.
 */
import { linkTargetFor, resolveLinkHref } from "@/client/core/links/link-address";
import { EditorTooltip } from "@/client/editor/menus/editor-tooltip";
import { Surface } from "@/client/editor/menus/surface";
import { Toolbar } from "@/client/editor/menus/toolbar";
import { Icon } from "@/client/kit/icons/icon";

export interface LinkPreviewPanelProps {
  /** The link's address as it was written. */
  readonly url: string;
  /**
   * Affects only the resolved href; the choice of target doesn't take it into account.
   */
  readonly isDesktopClient: boolean;
  /**
   * May be empty: LinkMenu falls back to an empty string when the editor has no canvas
   * configuration.
   */
  readonly webBaseUrl: string;
  readonly onClear: () => void;
  readonly onEdit: () => void;
}

/** Shows where the link at the caret leads, and offers to change or remove it. */
export function LinkPreviewPanel({
  url,
  isDesktopClient,
  webBaseUrl,
  onClear,
  onEdit,
}: LinkPreviewPanelProps) {
  return (
    <Surface className="flex items-center gap-2 p-2">
      <a
        href={resolveLinkHref(url, { isDesktopClient, webBaseUrl })}
        target={linkTargetFor(url, webBaseUrl)}
        rel="noopener noreferrer"
        className="max-w-80 break-all text-sm underline underline-offset-2"
      >
        {url}
      </a>
      <Toolbar.Divider />
      <EditorTooltip title="Edit link">
        <Toolbar.Button
          aria-label="Edit link"
          buttonSize="iconSmall"
          analyticsId="edit-link"
          analyticsCategory="canvas-editor"
          onClick={onEdit}
        >
          <Icon name="IconPencil" />
        </Toolbar.Button>
      </EditorTooltip>
      <EditorTooltip title="Remove link">
        <Toolbar.Button
          aria-label="Remove link"
          buttonSize="iconSmall"
          analyticsId="remove-link"
          analyticsCategory="canvas-editor"
          onClick={onClear}
        >
          <Icon name="IconTrashCan" />
        </Toolbar.Button>
      </EditorTooltip>
    </Surface>
  );
}
