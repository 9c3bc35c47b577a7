/*
 * Offers one menu entry for each of the `ARTIFACT_KINDS` and passes the chosen key to the owner's
 * callback. The menu keeps no state of a running creation: it starts the work and doesn't wait for
 * the result. It takes the header action classes of the upload button's module, so a change of
 * those reaches this trigger too.
 */
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ARTIFACT_KINDS, type ArtifactKind } from "./artifact-kinds";
import { HEADER_ACTION_CLASSES } from "./library-upload";

interface CreateArtifactMenuProps {
  /**
   * May reject: the menu drops both the result and the error, so an implementation has to show its
   * failures itself.
   */
  readonly onGenerateOutput: (kind: ArtifactKind) => Promise<unknown>;
}

/** Begins something new that belongs to the canvas. */
export function CreateArtifactMenu({ onGenerateOutput }: CreateArtifactMenuProps) {
  // A kind's key serves as React key, as callback argument and as the end of the analytics id.
  // Changing a key therefore also changes the event name under which its clicks are counted.
  return (
    <DropdownMenu>
      <Tooltip content="Create Library artifact">
        <DropdownMenuTrigger
          aria-label="Create Library artifact"
          size="iconXs"
          analyticsId="open-create-library-artifact-menu"
          analyticsCategory="canvas-library"
          className={HEADER_ACTION_CLASSES}
        >
          <Icon name="IconPlusLarge" size={14} />
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent align="end" className="w-44">
        {ARTIFACT_KINDS.map(({ key, label, contentType, filename }) => (
          <DropdownMenuItem
            key={key}
            analyticsId={`create-library-artifact-${key}`}
            analyticsCategory="canvas-library"
            // The page tells of its own failures.
            onSelect={() => void onGenerateOutput(key).catch(() => {})}
            className="min-w-0"
          >
            <FileTypeIcon contentType={contentType} filename={filename} />
            {label}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
