/*
 * Measures a long chat that is full of cards. It sows a canvas with a chat of 1,000 messages and
 * weaves events for proposed changes and canvas versions in among them. One page then loads the
 * whole chat and scrolls through it frame by frame, and the measurement shared with other chats
 * adds how soon the panel is drawn and how it copes with a growing answer. Both find the chat by
 * the same canvas, chat id and number of rows.
 */
import { type Browser, chromium, type Page } from "@playwright/test";
import type { ChatEventData } from "@/api/types";
import { openAs, type World } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";
import { newItem } from "../service/action-items/new-item";
import { documentStateFromMarkdown } from "../service/documents/canvas-text";
import { addVersion } from "../service/documents/versions";
import { actionItems } from "../service/records/action-items";
import { chatLog, entriesOf } from "../service/records/chat-log";
import { canvasId, EVERYONE, sowCanvas } from "../service/seeds/canvas-seed";
import { sowChat } from "../service/seeds/conversations";
import { longTalk } from "../service/seeds/long-talk";
import type { Store } from "../service/store/store";
import { loadWholeChat, measureChatPanel } from "./chat-panel";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";
import { nextFrame, workOf } from "./page-work";

const CANVAS = canvasId("busychat");
const CHAT = "chat_busychat";
const MESSAGES = 1000;
const MESSAGES_PER_CARD = 10;
const MESSAGES_PER_VERSION = 20;
/**
 * 750 + 100 cards + 50 versions = 900. Loading the whole chat waits for at least this many rows,
 * so a number above what the chat draws would never be reached.
 */
const ROWS = 750 + MESSAGES / MESSAGES_PER_CARD + MESSAGES / MESSAGES_PER_VERSION;

const STEPS = 400;
const WHEEL_PX = 200;
const FRAME_MS = 16;

/** A chat of 1,000 messages with 100 proposed changes, each as its card, and 50 versions of the canvas. */
export default async function measureChatCards(): Promise<Figure[]> {
  const { world } = await openOffice(({ store }) => sowBusyChat(store));
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    // Scrolling comes first, because the panel's measurement sends a message and so makes the chat
    // longer.
    return [
      ...(await measureScrolling(browser, world)),
      ...(await measureChatPanel(browser, world, { canvas: CANVAS, chat: CHAT, rows: ROWS })),
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

async function measureScrolling(browser: Browser, world: World): Promise<Figure[]> {
  const page = await openAs(browser, world, "Ben Okafor", `/m/${CANVAS}?chatId=${CHAT}`);
  // Ends with the list scrolled to its top, which leaves the wheel the whole chat to go down
  // through.
  await loadWholeChat(page, ROWS);
  // The wheel scrolls what lies under the pointer, so the pointer has to rest on the messages.
  await page.getByRole("region", { name: "Messages" }).hover();
  const frames: number[] = [];
  // Up to 400 steps of 200 px, 80,000 px in all, each measured by itself.
  for (let step = 0; step < STEPS; step++) frames.push(await workOf(page, () => scrollOn(page)));
  await page.close();
  // With 400 steps this is `at(-20)` of the ascending times: twenty frames took this long or
  // longer. The sort changes `frames` in place, which doesn't matter to the median below.
  const slowest = frames.sort((a, b) => a - b).at(-STEPS / 20) ?? Number.NaN;
  return [
    {
      what: "a frame of scrolling 100 cards and 50 versions",
      value: median(frames),
      unit: "ms",
      limit: FRAME_MS,
    },
    { what: "one frame in twenty takes longer than", value: slowest, unit: "ms" },
  ];
}

async function scrollOn(page: Page): Promise<void> {
  await page.mouse.wheel(0, WHEEL_PX);
  // Waits for the frame, so that the drawing which the wheel causes falls within the measured
  // work.
  await nextFrame(page);
}

function sowBusyChat(store: Store): void {
  store.transaction(() => {
    sowCanvas(store, {
      id: CANVAS,
      title: "A busy chat",
      creator_id: "user_ana",
      grants: [EVERYONE],
      updated_at: "2026-12-20T17:00:00.000Z",
      content: versionText(MESSAGES),
    });
    sowChat(
      store,
      { id: CHAT, canvas_id: CANVAS, creator_id: "user_ana", is_shared: true },
      longTalk(MESSAGES),
    );
    // A chat's log tells everything in the order in which it was put there.
    const said = entriesOf(store, CHAT);
    // The messages were read above, before the log is emptied. They are put back one by one so
    // that each event can follow its message; events added to the full log would all stand at its
    // end.
    chatLog(store).removeGroup(CHAT);
    for (const [index, message] of said.entries()) {
      chatLog(store).put(message);
      const tell = (data: ChatEventData) => {
        const created_at = new Date(Date.parse(message.created_at) + 1000).toISOString();
        // Made of the event's type and its message's id, which stays unique as long as a message
        // gets no more than one event of a type.
        const id = `event_${data.type}_${message.id}`;
        chatLog(store).put({ id, chat_id: CHAT, created_at, kind: "event", user_id: null, data });
      };
      // Messages 3, 13, up to 993 get a card, which makes 100; messages 7, 27, up to 987 get a
      // version, which makes 50. The remainders differ, so no message gets both.
      if (index % MESSAGES_PER_CARD === 3) tell(sowCard(store, index));
      if (index % MESSAGES_PER_VERSION === 7) tell(sowVersion(store, index, message.created_at));
    }
  });
}

function sowCard(store: Store, index: number): ChatEventData {
  const action = {
    type: "issue_create",
    title: `Question ${index} needs an owner`,
    description: "It came up in this chat.\n\n- Find out who is affected\n- Decide by Friday",
    team_with_properties: { team_key: "PLT", state: "Todo", labels: ["Improvement"] },
    priority: "medium",
  };
  const id = `action_item_busychat${index}`;
  // The same item goes into the record and, as JSON text, into the event, so the chat's log and
  // the stored change agree. Its place is set to the chat after `newItem` has made it.
  const item = { ...newItem(id, action, "2026-12-20T17:00:00.000Z"), display_location: "chat" };
  actionItems(store).put({ id, canvas_id: CANVAS, chat_id: CHAT, item });
  return {
    type: "action_item_upsert",
    action_item_id: id,
    data: JSON.stringify(item),
    display_location: "chat",
  };
}

function sowVersion(store: Store, index: number, modified_at: string): ChatEventData {
  const text = versionText(index);
  const made = {
    canvas_id: CANVAS,
    title: "A busy chat",
    author_id: "user_ana",
    source: "assistant",
    modified_at,
  };
  // The document state and the plain text come from the same string, so both describe one version.
  // The id and number it returns are what the chat's event points to.
  const { id, version } = addVersion(
    store,
    { ...made, source: "assistant" },
    [documentStateFromMarkdown(text)],
    text,
  );
  return { type: "attachment", attachment: { type: "canvas_history", history_id: id, version } };
}

function versionText(index: number): string {
  // Between 1 and 60 sections: index 7 gives 8, 27 gives 28, 47 gives 48, and 67 gives 8 again, so
  // neighbouring versions differ in length. The canvas itself, at 1000, has 41.
  const lines = Array.from(
    { length: 1 + (index % 60) },
    (_, line) =>
      `## Question ${line}\n\nWhat was **decided** about it, and why it took until now.\n\n- An owner\n- A date\n`,
  );
  return lines.join("\n");
}
