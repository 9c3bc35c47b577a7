/*
 * Defines the cards for making or editing a skill, for deleting one and for installing one from
 * GitHub. Making and editing share a card, which tells them apart by the action's type. Its files
 * pass through filesOf, which drops unusable entries, and then fileList, which makes one read-only
 * node of the rest.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK, looks } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createReadonlyFileListNode } from "@/shared/action-items/cards/nodes/fields";
import type { ListedFile } from "@/shared/document/schema/action-items/file-list-node";

const ICON = "IconBuildingBlocks";

/** The card of a change that makes or edits a skill. */
export const skillCard = defineCard({
  icon: ICON,
  allowUndo: true,
  parts: (card) => {
    // Any other type counts as making a skill, so a further action on this card would get the
    // texts for a new one.
    const isUpdate = card.item.action.type === "skill_update";
    return {
      header: {
        text: isUpdate ? "Update skill" : "New skill",
        href: firstAddress(card.item.result?.url, card.value("skill_reference.url")),
        linkTooltip: "Open Skill",
      },
      fields: [
        card.title("name", "Name"),
        card.text("description", {
          placeholder: "Short description",
          className: looks(CARD_LOOK.small, CARD_LOOK.muted),
        }),
        card.markdown("instructions"),
        ...fileList(card),
      ],
      footer: { submitActionText: isUpdate ? "Update skill" : "Create skill", allowViewDiff: isUpdate },
    };
  },
});

/**
 * Gives an array so that the caller can spread it: a skill without usable files adds no field.
 */
function fileList(card: CardFields): readonly Node[] {
  const files = filesOf(card.value("files"));
  return files.length > 0 ? [createReadonlyFileListNode(card.schema, { files })] : [];
}

/** The files of a skill, as a model wrote them down: as texts, or as stored files. */
function filesOf(files: unknown): readonly ListedFile[] {
  if (!Array.isArray(files)) return [];
  return files.flatMap((file) => {
    // Object() turns null and undefined into an empty object, so taking them apart can't throw;
    // such an entry then has no path and is dropped.
    const { path, type, content, content_type, file_id } = Object(file) as Record<string, unknown>;
    if (typeof path !== "string") return [];
    const contentType = typeof content_type === "string" ? content_type : null;
    if (type === "inline") {
      // Missing content becomes an empty text, and a number its digits. A file_id on an inline
      // file is ignored.
      return { label: path, fileId: null, inlineContent: String(content ?? ""), contentType, size: null };
    }
    // Whatever isn't inline has to name a stored file. {path: "c.png", file_id: "file_1"} is
    // listed, but without the id it would be left out.
    if (typeof file_id !== "string") return [];
    return { label: path, fileId: file_id, inlineContent: null, contentType, size: null };
  });
}

export const skillDeletionCard = defineCard({
  icon: ICON,
  allowUndo: true,
  // Only the skill's own address is offered as a link here; the result isn't asked for one.
  parts: (card) => ({
    header: {
      text: "Delete skill",
      href: firstAddress(card.value("skill_reference.url")),
      linkTooltip: "Open Skill",
    },
    fields: [card.words(card.read("skill_reference.title"), CARD_LOOK.strong)],
    footer: { submitActionText: "Delete skill" },
  }),
});

export const skillInstallCard = defineCard({
  icon: ICON,
  allowUndo: true,
  // The header's link and the field both read github_url, so they have to keep the same path.
  parts: (card) => ({
    header: {
      text: "Install skill from GitHub",
      href: firstAddress(card.value("github_url")),
      linkTooltip: "Open on GitHub",
    },
    fields: [card.text("github_url", { placeholder: "Address on GitHub", className: CARD_LOOK.small })],
    footer: { submitActionText: "Install skill" },
  }),
});
