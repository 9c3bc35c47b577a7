/*
 * Offers the ways to add a skill: a package file, GitHub, the local scan in the desktop app, or a
 * chat that helps to write one. The menu items only click the hidden file input or set openDialog,
 * and the dialogs beside the menu open according to that value. A chosen file is passed to the
 * caller through onZipFile. The create button works apart from all this, with a busy flag of its
 * own.
 */
import { useRef, useState } from "react";
import { isDesktopApp } from "@/client/core/device/device";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { skillPackageAccept, skillPackageTypeLabel } from "@/client/things/skill/skill-package";
import { GithubSkillImportDialog } from "./github-skill-import-dialog";
import { LocalSkillImportDialog } from "./local/local-skill-import-dialog";

const FIRST_MESSAGE = "Help me create a new skill. Ask me what Korvel should know how to handle.";

interface SkillImportMenuProps {
  readonly onZipFile: (file: File) => void;
}

/** The ways to a skill that isn't in the workspace yet: from elsewhere, or written with the assistant. */
export function SkillImportMenu({ onZipFile }: SkillImportMenuProps) {
  const fileInput = useRef<HTMLInputElement>(null);
  // One value for both dialogs, so they can't be open together; undefined means that neither is.
  const [openDialog, setOpenDialog] = useState<"github" | "local">();
  // Ignores the boolean that onOpenChange passes: any call closes. Only the menu items open a
  // dialog.
  const close = () => setOpenDialog(undefined);
  // The file input and the dialogs stand outside the dropdown, so they don't depend on its content
  // being mounted. The local dialog has the same desktop check as its menu item, so in a browser
  // neither is rendered.
  return (
    <div className="flex shrink-0 items-center gap-1.5">
      <DropdownMenu>
        <DropdownMenuTrigger
          variant="outline"
          size="xs"
          analyticsId="add-skill-import-trigger"
          analyticsCategory="skills"
          className="gap-1 px-2"
        >
          Import skill
          <Icon name="IconChevronDownSmall" size={12} className="text-icon-stroke" />
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          <DropdownMenuItem
            analyticsId="add-skill-zip"
            analyticsCategory="skills"
            onClick={() => fileInput.current?.click()}
          >
            <Icon name="IconCloudUpload" />
            Upload {skillPackageTypeLabel} file
          </DropdownMenuItem>
          <DropdownMenuItem
            analyticsId="add-skill-github"
            analyticsCategory="skills"
            onClick={() => setOpenDialog("github")}
          >
            <Icon name="IconChainLink4" />
            Import from GitHub
          </DropdownMenuItem>
          {isDesktopApp() && (
            <DropdownMenuItem
              analyticsId="add-skill-local"
              analyticsCategory="skills"
              onClick={() => setOpenDialog("local")}
            >
              <Icon name="IconMagnifyingGlass" />
              Find skills on this computer
            </DropdownMenuItem>
          )}
        </DropdownMenuContent>
      </DropdownMenu>
      <CreateSkillButton />
      <input
        ref={fileInput}
        type="file"
        accept={skillPackageAccept}
        hidden
        aria-label="Skill package"
        onChange={({ currentTarget }) => {
          // Must be read before the value is cleared, because clearing it also empties the input's
          // file list.
          const file = currentTarget.files?.[0];
          // The same file may be chosen again.
          currentTarget.value = "";
          // Without a file, nothing is reported to the caller.
          if (file) onZipFile(file);
        }}
      />
      <GithubSkillImportDialog open={openDialog === "github"} onOpenChange={close} />
      {isDesktopApp() && <LocalSkillImportDialog open={openDialog === "local"} onOpenChange={close} />}
    </div>
  );
}

/**
 * A component of its own, so that its busy flag renders only this button again and not the menu
 * and dialogs.
 */
function CreateSkillButton() {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isCreating, setIsCreating] = useState(false);
  const create = async () => {
    // Disables the button until the attempt has settled, so a second click doesn't start another
    // canvas.
    setIsCreating(true);
    try {
      // Awaited inside the try: create is called with void, so a rejection that got out would go
      // unhandled.
      await createCanvasAndNavigate({
        canvasType: "chat",
        focusChatInput: true,
        initialChatMessage: [{ type: "text", text: FIRST_MESSAGE }],
      });
    } catch {
      // The user has been told of the failure.
    } finally {
      // Runs after a failure too, which makes the button usable for another attempt.
      setIsCreating(false);
    }
  };
  return (
    <Button
      size="xs"
      disabled={isCreating}
      analyticsId="create-skill"
      analyticsCategory="skills"
      onClick={() => void create()}
      className="px-2"
    >
      Create new skill
    </Button>
  );
}
