/*
 * Builds the card for creating or editing an automation. Unlike a card made from a list of parts,
 * it assembles its document nodes directly and passes them to the shared frame. Fields with a
 * mapped attribute name the part of the action they stand for, and the read-only flag is handed to
 * each of them.
 */
import { buildCard, firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { ActionItemCardDescriptor } from "@/shared/action-items/cards/frame/card-descriptor";
import { CARD_LOOK, looks } from "@/shared/action-items/cards/frame/card-look";
import {
  createChannelsTriggersFieldNode,
  createCheckboxFieldNode,
  createMarkdownFieldNode,
  createTextFieldNode,
} from "@/shared/action-items/cards/nodes/fields";
import { createLayoutNode, createStaticTextNode } from "@/shared/action-items/cards/nodes/layout";
import { getActionText, getActionValue } from "@/shared/action-items/record/action-value";
import { listIn } from "@/shared/plain-values";

/** Makes an automation, or changes the one that the action refers to. */
export const automationCard: ActionItemCardDescriptor = {
  icon: "IconPlayCircle",
  allowUndo: true,
  // The descriptor refers to itself inside its builder. That works because the builder runs only
  // after the constant has been set.
  builder: (schema, { actionItem }, action, readOnly) => {
    // A reference to an existing agent is what makes this an edit. It decides the default heading,
    // the label of the button and whether a diff is offered; a display header on the item still
    // replaces the heading.
    const isEdit = Boolean(action.agent_reference);
    // An empty id leaves out the whole row below. Where there is one it is shown as static text
    // without a mapped attribute, unlike the editable fields around it.
    const chatId = getActionText(action, "target_chat_id");
    return buildCard(schema, automationCard, actionItem, {
      header: {
        text: actionItem.display_header || (isEdit ? "Edit automation" : "New automation"),
        href: firstAddress(actionItem.result?.url, getActionValue(action, "agent_reference.url")),
        linkTooltip: "Open Automation",
      },
      fields: [
        createTextFieldNode(
          schema,
          { mappedAttr: "name", className: CARD_LOOK.title, placeholder: "Name", readOnly },
          getActionText(action, "name"),
        ),
        createMarkdownFieldNode(schema, { mappedAttr: "prompt", readOnly }, getActionText(action, "prompt")),
        ...(chatId
          ? [
              createLayoutNode(schema, { className: looks(CARD_LOOK.row, CARD_LOOK.small) }, [
                createStaticTextNode(schema, { className: CARD_LOOK.muted }, "Target Chat:"),
                createStaticTextNode(schema, { className: CARD_LOOK.mono }, chatId),
              ]),
            ]
          : []),
        createLayoutNode(schema, { className: CARD_LOOK.row }, [
          createChannelsTriggersFieldNode(schema, {
            channels: listIn(action.channels),
            triggers: listIn(action.triggers),
            mappedChannelsAttr: "channels",
            mappedTriggersAttr: "triggers",
            tooltip: "Manage triggers",
            readOnly,
          }),
          createCheckboxFieldNode(schema, {
            mappedAttr: "enabled",
            checked: action.enabled === true,
            label: "Enabled",
            readOnly,
          }),
        ]),
      ],
      footer: {
        submitActionText: isEdit ? "Update automation" : "Create automation",
        allowViewDiff: isEdit,
      },
    });
  },
};
