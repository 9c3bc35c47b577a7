/*
 * Builds four cards from two builders and two drive records: one builder for a change that writes
 * a document, one for a change that uploads a file. The drive supplies the icon, the list of
 * folders, the label of its top level and the name in the link's tooltip, while the builders fix
 * the fields and the words on the button.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { ActionItemCardDescriptor } from "@/shared/action-items/cards/frame/card-descriptor";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { folderChoice } from "./folder-choice";

/** An outside system in which documents are stored. */
interface Drive {
  readonly icon: string;
  readonly name: string;
  /**
   * Handed to `folderChoice` as its `list`: the place that the location menu chooses from, not a
   * single folder.
   */
  readonly folders: string;
  readonly root: string;
}

const GOOGLE_DRIVE: Drive = {
  icon: "google_drive",
  name: "Google Drive",
  folders: "google_drive/folders",
  root: "My Drive",
};
const ONEDRIVE: Drive = { icon: "onedrive", name: "OneDrive", folders: "onedrive/folders", root: "My files" };

/**
 * These calls run while the module loads. The builders below are hoisted, but the two drive
 * constants aren't, so they must stay above.
 */
export const googleDocumentCard = documentCard(GOOGLE_DRIVE, "Create Google document");
export const wordDocumentCard = documentCard(ONEDRIVE, "Create Word document");
export const googleDriveUploadCard = uploadCard(GOOGLE_DRIVE);
export const onedriveUploadCard = uploadCard(ONEDRIVE);

/** The card of a change that writes a new document. */
function documentCard(drive: Drive, text: string): ActionItemCardDescriptor {
  return defineCard({
    icon: drive.icon,
    allowUndo: true,
    parts: (card) => ({
      header: { text, ...linkTo(drive, card) },
      fields: [card.title("name", "Name"), card.markdown("content"), card.row(location(drive, card))],
      footer: { submitActionText: "Create document" },
    }),
  });
}

/** The card of a change that stores a file as it is. */
function uploadCard(drive: Drive): ActionItemCardDescriptor {
  return defineCard({
    icon: drive.icon,
    allowUndo: true,
    // The name field shows the action's own name, or the file's title where that is empty: no name
    // and a file titled "Note.md" show "Note.md".
    parts: (card) => ({
      header: { text: `Upload file to ${drive.name}`, ...linkTo(drive, card) },
      fields: [
        card.text(
          "name",
          { placeholder: "Name", className: CARD_LOOK.title },
          card.read("name") || card.read("file.title"),
        ),
        card.file("file", "file_id"),
        card.row(location(drive, card)),
      ],
      footer: { submitActionText: "Upload file" },
    }),
  });
}

function linkTo({ name }: Drive, { item }: CardFields) {
  return { href: firstAddress(item.result?.url), linkTooltip: `Open in ${name}` };
}

function location({ folders, root }: Drive, card: CardFields) {
  return folderChoice(card, "folder", { list: folders, root, tooltip: "Location" });
}
