/*
 * Runs the chat's message list in a browser against a fake service, to check the forms and cards
 * that korvel tags in assistant messages turn into. A test sets up the service's answers first,
 * because cards may ask for data as soon as they appear, then builds messages with the helpers
 * below and opens the list on them. After that it acts as a person would and looks at the page and
 * at the recorded requests.
 */
import { getDefaultStore } from "jotai";
import { afterEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Connection } from "@/api/types";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { ChatMessageList } from "@/client/chat/panel/messages/chat-message-list";
import { canvasStatesAtom, seedCanvasState, updateChatState } from "@/client/chat/store/canvas-states";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { announceSessionChange } from "@/client/core/session/session-change";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { sayInChat } from "./say-in-chat";

const COMPONENT = "GET /connections/component/linear";
const POST = "POST /chats/chat/messages";
const CONNECT_ADDRESS = "https://linear.example/connect";

/**
 * The starting point that tests vary by spreading it: a service that is switched on, not yet
 * connected, and has an address to connect at.
 */
const linear: Connection = {
  id: null,
  name: "Linear",
  slug: "linear",
  provider_key: "linear",
  enabled: true,
  connected: false,
  should_reauthorize: false,
  connect_redirect_url: CONNECT_ADDRESS,
};

const openFeedbackDialog = vi.fn();

afterEach(() => {
  // The default store outlives a test, so chats left in it would show up in the next one.
  getDefaultStore().set(canvasStatesAtom, {});
  announceSessionChange();
});

/**
 * The minute sets both the time and the id: minute 2 gives 12:02 and "m2". Messages shown together
 * need different minutes, and using the same minute again means the same message.
 */
function said(minute: number, role: ChatMessage["role"], text: string): ChatMessage {
  const created_at = new Date(Date.parse("2027-01-01T12:00:00Z") + minute * 60_000).toISOString();
  return { id: `m${minute}`, role, created_at, content: [{ type: "text", text }] };
}

/**
 * Replaces the whole list instead of adding to it, so a call without messages empties the chat.
 */
const show = (...messages: ChatMessage[]) =>
  updateChatState("canvas", "chat", (chat) => ({ ...chat, historyCursor: null, messages }));

/**
 * The canvas and its chat are seeded before the messages are put in, and the messages before the
 * view opens.
 */
async function open(...messages: ChatMessage[]) {
  seedCanvasState({ id: "canvas" }, { id: "chat", canvas_id: "canvas", is_shared: false });
  show(...messages);
  await openView(
    <FeedbackDialogContext value={{ openFeedbackDialog, closeFeedbackDialog: () => {} }}>
      <div style={{ display: "flex", height: 600, width: 400 }}>
        <ChatComposerProvider canvasId="canvas" chatId="chat">
          <ChatMessageList
            canvas={{ id: "canvas", type: "detailed" }}
            chatId="chat"
            olderHistory={{ loadOlder: async () => {}, canLoadOlder: false, isLoading: false }}
          />
        </ChatComposerProvider>
      </div>
    </FeedbackDialogContext>,
    { user: ana },
  );
}

async function textsSent({ requests }: ReturnType<typeof fakeService>): Promise<string[]> {
  const posts = requests.filter(
    ({ method, url }) => method === "POST" && url.endsWith("/chats/chat/messages"),
  );
  // A request body can be read only once, and polling reads the same requests again and again, so
  // each read works on a clone.
  const bodies = await Promise.all(posts.map((request) => request.clone().json()));
  // The bar marks where one content part ends and the next begins, so a test can tell a note put
  // before the text from the text itself.
  return bodies.map(({ message }) => message.content.map(({ text }: { text: string }) => text).join("|"));
}

const component = (attributes: string) => `<korvel ${attributes}></korvel>`;
const question = (type: string, text: string, more = "") =>
  component(`component="prompt" type="${type}" question="${text}" ${more}`);
const submit = component('component="prompt" type="submit"');
const form = (text: string) => question("text", text) + submit;

const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
const field = (name: string) => page.getByRole("textbox", { name, exact: true });

test("all forms of the newest message are answered by one reply, a suggestion included", async () => {
  const service = fakeService({ [POST]: {} });
  // The text "And then:" parts the schedule question from the form with the Submit button, so one
  // press has to gather answers from both sides of it.
  const ask = [question("schedule", "When?", 'rrule_expression="FREQ=DAILY"'), "And then:", form("Who?")];
  await open(
    said(0, "assistant", form("Why?")),
    said(1, "user", "So"),
    said(2, "assistant", ask.join("\n\n")),
  );

  // This question sits in an older message, whose answers are kept under another id. It is locked
  // and must not turn up in the reply.
  await expect.element(field("Why?")).toBeDisabled();
  await userEvent.fill(field("Who?"), "Ana");
  // Nobody touches the schedule. Its label already shows the suggestion, which has to be sent all
  // the same.
  await expect.element(button("Daily, 09:00")).toBeEnabled();
  await userEvent.click(button("Submit"));
  // The loose middle of the pattern leaves room for the time zone after the schedule, which
  // depends on the machine running the test.
  await expect
    .poll(() => textsSent(service))
    .toEqual([expect.stringMatching(/^When\?\nDaily, 09:00.*\n\nWho\?\nAna$/)]);
  await expect.element(field("Who?")).toBeDisabled();
  expect(button("Submit").query()).toBeNull();
});

test("a schedule that somebody took away stays away when the form is shown again", async () => {
  fakeService();
  const message = said(
    2,
    "assistant",
    question("schedule", "When?", 'rrule_expression="FREQ=DAILY"') + submit,
  );
  await open(message);
  await userEvent.click(button("Daily, 09:00"));
  await userEvent.click(button("Clear"));
  await expect.element(button("Add Schedule")).toBeVisible();
  // Emptying the list unmounts the form and its local state. When the same message returns, only
  // the stored null can tell that the schedule was removed, and without it the daily suggestion
  // would come back.
  show();
  await expect.element(button("Add Schedule")).not.toBeInTheDocument();
  show(message);
  await expect.element(button("Add Schedule")).toBeEnabled();
});

test("a closed form stays closed when older messages come in, and the next message tells of it at once", async () => {
  const service = fakeService({ [POST]: {} });
  const asked = said(5, "assistant", `Well:\n\n${form("Who?")}`);
  await open(asked);
  await userEvent.click(button("Dismiss"));
  await expect.element(page.getByText("Form dismissed")).toBeVisible();
  await userEvent.click(button("Undo"));
  // Closing it again after Undo shows that the form can go back and forth before the next message
  // is sent.
  await userEvent.click(button("Dismiss"));

  // The asked message moves from first to third place but keeps its id and stays the newest, so
  // the closed state must not depend on its position.
  show(said(0, "assistant", form("Why?")), said(1, "user", "Because"), asked);
  await expect.element(field("Why?")).toBeVisible();
  expect(field("Who?").query()).toBeNull();

  await sayInChat({ canvasId: "canvas", chatId: "chat" }, "Go on");
  // Two parts are expected in one message: a note that ends with the dismissed question, then the
  // person's own words.
  expect(await textsSent(service)).toEqual([expect.stringMatching(/"Who\?"\]\|Go on$/)]);
  // Once the chat has been told of the dismissal it can't be taken back, though the line about it
  // remains.
  await expect.element(button("Undo")).not.toBeInTheDocument();
  expect(page.getByText("Form dismissed").query()).not.toBeNull();
});

test("once a service is connected the chat goes on by itself, with one message", async () => {
  const service = fakeService({ [COMPONENT]: { data: linear }, [POST]: {} });
  await open(said(0, "assistant", component('component="connection" type="linear"')));
  const link = page.getByRole("link", { name: "Connect Linear" });
  await expect.element(link).toHaveAttribute("href", CONNECT_ADDRESS);
  await expect.element(link).toHaveAttribute("rel", expect.stringContaining("noopener"));
  // Keeps the browser from following the link, while the card's own click handling still runs.
  link.element().addEventListener("click", (event) => event.preventDefault());
  // Coming back to a window can raise both events, so both are sent.
  const comeBack = () => {
    window.dispatchEvent(new Event("focus"));
    document.dispatchEvent(new Event("visibilitychange"));
  };

  // Somebody who comes back too early can press again.
  await userEvent.click(link);
  await expect.element(link).toHaveAttribute("aria-busy", "true");
  comeBack();
  await expect.element(link).toHaveAttribute("aria-busy", "false");

  await userEvent.click(link);
  await expect.element(link).toHaveAttribute("aria-busy", "true");
  // Changes the answer halfway through, so the next check finds the service connected.
  service.answers[COMPONENT] = { data: { ...linear, connected: true } };
  comeBack();
  await expect.element(page.getByRole("status").filter({ hasText: "Connected" })).toBeVisible();
  await expect.poll(() => textsSent(service)).toEqual(["I connected Linear. Please continue."]);
  // One request for the first showing and one for each of the two returns: the paired events must
  // not lead to a double check.
  expect(service.asked().filter((name) => name === COMPONENT)).toHaveLength(3);
});

// A missing address and a javascript: one are treated alike: no link is offered, and the text
// about an unsupported feature takes the card's place.
test.each([
  ["can't be connected", { connect_redirect_url: null }],
  ["has an address that could run something", { connect_redirect_url: "javascript:alert(1)" }],
])("a service that %s has no card", async (_, difference) => {
  fakeService({ [COMPONENT]: { data: { ...linear, ...difference } } });
  await open(said(0, "assistant", component('component="connection" type="linear"')));
  await expect.element(page.getByText(/not supported by your app version/)).toBeVisible();
});

test("what must be connected anew leads to the settings, and what is switched off says why", async () => {
  // It has no address to connect at either, yet the card stays, because reconnecting goes through
  // the settings page.
  const broken = { ...linear, connected: true, should_reauthorize: true, connect_redirect_url: null };
  const off = {
    ...linear,
    name: "Git",
    enabled: false,
    disabled_reason: "Ask Ben",
    connect_redirect_url: null,
  };
  // The slash in the type "a/b" has to be encoded to stay within one path segment, so the request
  // is expected under "a%2Fb".
  fakeService({ [COMPONENT]: { data: broken }, "GET /connections/component/a%2Fb": { data: off } });
  const cards = ["linear", "a/b"].map((type) => component(`component="connection" type="${type}"`));
  await open(said(0, "assistant", cards.join("\n")));
  await expect
    .element(
      page.getByRole("group", { name: "Linear connector" }).getByRole("link", { name: "Reconnect Linear" }),
    )
    .toHaveAttribute(
      "href",
      expect.stringContaining("/settings/account/connections?query=linear&account=ana"),
    );
  await expect.element(button("Connect Git")).toBeDisabled();
});

test("an invitation that fails says why and can be sent again", async () => {
  const INVITE = "POST /invitations";
  const { answers, requests } = fakeService({ [INVITE]: () => refuse(422, "No address") });
  await open(said(0, "assistant", component('component="invite" email="kim@x.example" name="Kim"')));
  const card = page.getByRole("group", { name: "Invite Kim", exact: true });
  await userEvent.click(card.getByRole("button"));
  await expect.element(page.getByText("No address")).toBeVisible();
  // From here on the service accepts, so the second press on the same card succeeds.
  answers[INVITE] = { data: { id: "i1" } };
  await userEvent.click(card.getByRole("button"));
  await expect.element(page.getByRole("group", { name: "Invitation sent to Kim" })).toBeVisible();
  await expect.element(page.getByText("Invitation sent to kim@x.example")).toBeVisible();
  // Only the address is sent. The name serves for display and would make this comparison fail if
  // it were in the body.
  expect(await requests.at(-1)?.clone().json()).toEqual({ email: "kim@x.example" });
});
