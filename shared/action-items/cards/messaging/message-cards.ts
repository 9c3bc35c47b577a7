/*
 * Describes the cards that write a message in Slack, Discord, Teams or Telegram, or a comment in
 * Figma. They share one build: the item's own title or a fixed one, a link to the best known
 * address, the message as formatted text and a button that sends it. Small helpers at the end give
 * the Slack and Teams cards the same button text and make the fields for files and channels. Order
 * matters in each call of firstAddress, since an earlier address goes before a later one.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";

/** Writes into a channel, or answers in one of its threads. */
export const slackMessageCard = defineCard({
  icon: "slack",
  allowUndo: true,
  // The link goes from the narrowest place to the widest: the sent message, its thread, the
  // channel. An action may know its channel by channel_id alone; as the implied value it shows as
  // chosen without being written to the action as a channel. The box for previews is ticked unless
  // unfurl says otherwise.
  parts: (card) => ({
    header: {
      text: card.item.title || "Send Slack message",
      href: firstAddress(card.item.result?.url, card.value("thread.url"), card.value("channel.url")),
      linkTooltip: "Open in Slack",
    },
    fields: [
      card.markdown("message"),
      files(card),
      channel(card, {
        list: "slack/channels",
        emptyLabel: "No channel",
        tooltip: "Channel",
        implied: card.value("channel_id"),
        data: { slack_team: "channel.slack_team" },
      }),
      card.checkbox("unfurl", "Show link previews", true),
    ],
    footer: { submitActionText: sendText(card) },
  }),
});

/**
 * Knows neither threads nor files, so the title and the button don't depend on the action's
 * content.
 */
export const discordMessageCard = defineCard({
  icon: "discord",
  allowUndo: true,
  parts: (card) => ({
    header: {
      text: card.item.title || "Send Discord message",
      href: firstAddress(card.item.result?.url, card.value("channel.url")),
      linkTooltip: "Open in Discord",
    },
    fields: [
      card.markdown("message"),
      channel(card, { list: "discord/channels", emptyLabel: "No channel", tooltip: "Channel" }),
    ],
    footer: { submitActionText: "Send message" },
  }),
});

/** Writes into a channel or a chat, or answers in a thread. */
export const teamsMessageCard = defineCard({
  icon: "microsoft_teams",
  allowUndo: true,
  parts: (card) => {
    // An own title of the item replaces this text, but the button still tells a reply from a
    // message.
    const text = card.value("thread") ? "Reply to thread in Microsoft Teams" : "Send Microsoft Teams message";
    return {
      header: {
        text: card.item.title || text,
        href: firstAddress(card.item.result?.url, card.value("thread.url"), card.value("channel.url")),
        linkTooltip: "Open in Microsoft Teams",
      },
      fields: [
        card.markdown("message"),
        channel(card, {
          list: "microsoft_teams/channels",
          emptyLabel: "No conversation",
          tooltip: "Conversation",
        }),
      ],
      footer: { submitActionText: sendText(card) },
    };
  },
});

export const telegramMessageCard = defineCard({
  icon: "telegram",
  allowUndo: true,
  // Here the canvas address goes before the result, the other way round than in the cards above.
  // The chat can't be changed on the card; it is only named, as “Telegram chat” if its title is
  // missing.
  parts: (card) => ({
    header: {
      text: card.item.title || "Send Telegram message",
      href: firstAddress(card.value("canvas.url"), card.item.result?.url),
      linkTooltip: "Open in Telegram",
    },
    fields: [
      card.markdown("message"),
      card.words(`To: ${card.read("target_title") || "Telegram chat"}`, CARD_LOOK.small, CARD_LOOK.muted),
      files(card),
    ],
    footer: { submitActionText: "Send message" },
  }),
});

/** Says something about a part of a design, or answers what somebody said. */
export const figmaCommentCard = defineCard({
  icon: "figma",
  allowUndo: true,
  parts: (card) => {
    const isReply = Boolean(card.value("parent_comment"));
    // From the narrowest place to the widest: a reply whose comment and file both have addresses
    // leads to the comment. What has no address is passed over.
    const places = ["parent_comment", "node", "file"].map((place) => card.value(`${place}.url`));
    return {
      header: {
        text: card.item.title || (isReply ? "Reply to Figma comment" : "Post Figma comment"),
        href: firstAddress(card.item.result?.url, ...places),
        linkTooltip: "Open in Figma",
      },
      fields: [card.markdown("message")],
      footer: { submitActionText: isReply ? "Post reply" : "Post comment" },
    };
  },
});

/**
 * Any value in thread makes it a reply, the same test that the Teams title uses.
 */
function sendText(card: CardFields): string {
  return card.value("thread") ? "Send reply" : "Send message";
}

/**
 * The second path holds the ids of files, so attachments known only by id are kept too.
 */
function files(card: CardFields): Node {
  return card.files("files", "file_ids");
}

/**
 * Taken from selectThing itself, so that the options here can't drift from what it accepts.
 */
type ChannelChoice = Parameters<CardFields["selectThing"]>[1];

/**
 * The card's choice is spread last and could replace the usual label and url paths. The chosen id
 * itself is kept at channel.id.
 */
function channel(card: CardFields, choice: ChannelChoice): Node {
  return card.row(card.selectThing("channel", { label: "title", url: "channel.url", ...choice }));
}
