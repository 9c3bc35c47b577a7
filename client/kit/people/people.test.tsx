/*
 * Checks the avatars, hover cards and mentions of this folder in a real browser, mostly by
 * hovering, clicking and reading the popup's text. The fixtures at the top are shared; tests that
 * need the service answer `POST /users/by_ids` themselves through `fakeService`. Popups open and
 * pictures fail only after a while, so those results are polled for instead of read once.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { User } from "@/api/types";
import { Markdown } from "@/client/kit/markdown/markdown";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { userMentionToken } from "@/shared/mentions/mention-tokens";
import { AvatarGroup } from "./avatar-group";
import { avatarGroupUser } from "./avatar-group-user";
import { remarkMentions } from "./remark-mentions";
import { UserAvatar } from "./user-avatar";
import { UserHoverCardForUser } from "./user-hover-card";
import { UserIdsGroupAvatar } from "./user-ids-group-avatar";
import { UserMention } from "./user-mention";

const ana: User = { id: "user_ana", full_name: "Ana Ruiz", email: "ana@example.com", title: "Designer" };
/**
 * These four have neither address nor title, so their initials and names are all that a list can
 * show of them.
 */
const others = ["Ben", "Chi", "Dana", "Eli"].map((name) => ({ id: `user_${name}`, full_name: name }));
const members = [ana, ...others].map(avatarGroupUser);

/**
 * Searches the whole document, not only the rendered container, and gives `undefined` while no
 * such popup is open, which lets a poll go on waiting.
 */
const popupText = (kind: "tooltip" | "hover-card") =>
  document.querySelector(`[data-slot=${kind}-content]`)?.textContent;

test("a group shows some of its members, and the number lists the others", async () => {
  const screen = await openView(<AvatarGroup users={members} />);
  await expect.element(screen.getByRole("img", { name: "Ana Ruiz" })).toBeVisible();
  expect(screen.getByRole("img").all()).toHaveLength(3);
  await userEvent.hover(screen.getByText("+2"));
  // Three of the five members are shown, so Dana and Eli remain. Each row reads as the initial
  // followed by the name: "D" and "Dana", "E" and "Eli".
  await expect.poll(() => popupText("hover-card")).toBe("DDanaEEli");
});

test("a group that knows only some of its members tells how many there are", async () => {
  const onOverflowClick = vi.fn();
  // The first group asks for a popover but knows none of its eight hidden members, so it has to
  // fall back to a tooltip. The third has a total below its two users. The last two look their ids
  // up in a map that lacks some or all of them.
  const screen = await openView(
    <>
      <AvatarGroup users={members.slice(0, 2)} totalCount={10} overflowType="popover" />
      <AvatarGroup users={members.slice(0, 2)} totalCount={12} onOverflowClick={onOverflowClick} />
      <AvatarGroup users={members.slice(0, 2)} totalCount={1} />
      <UserIdsGroupAvatar userIds={["gone", "lost"]} usersById={new Map()} />
      <UserIdsGroupAvatar userIds={["gone", ana.id]} usersById={new Map([[ana.id, ana]])} totalCount={5} />
    </>,
  );
  await userEvent.click(screen.getByRole("button", { name: "Show all 12 members" }));
  expect(onOverflowClick).toHaveBeenCalledOnce();
  await userEvent.hover(screen.getByText("+8"));
  await expect.poll(() => popupText("tooltip")).toBe("8 more");
  // In order: 10 - 2, 12 - 2 and, for the one known person of five, 5 - 1. The group with a total
  // of 1 adds no chip.
  expect(
    screen
      .getByText(/^\+/)
      .elements()
      .map((chip) => chip.textContent),
  ).toEqual(["+8", "+10", "+4"]);
  // Five components are rendered, but the one whose ids are all unknown draws no group.
  expect(screen.container.querySelectorAll("[data-slot=avatar-group]")).toHaveLength(4);
});

test("a picture that can't be loaded leaves the initials, in the person's own colour", async () => {
  // The first source is no usable picture and the second avatar has none, so both come to their
  // initials. The names differ while the key is the same, which shows that the colour follows the
  // key.
  const screen = await render(
    <>
      <UserAvatar fullName="Ana Ruiz" src="data:image/png;base64,AAAA" fallbackColorKey={ana.id} />
      <UserAvatar fullName="Ana Maria" useTwoInitials fallbackColorKey={ana.id} />
    </>,
  );
  const initials = screen.getByRole("img");
  await expect.poll(() => initials.elements().map((each) => each.textContent)).toEqual(["A", "AM"]);
  const colors = initials.elements().map((each) => getComputedStyle(each).backgroundColor);
  expect(colors[0]).toBe(colors[1]);
});

test("a person's card copies the address, and says so only when it did", async () => {
  // Only the first write is refused; the second gets its own answer further down, before the next
  // click.
  const write = vi.spyOn(navigator.clipboard, "writeText").mockRejectedValueOnce(new Error("Refused"));
  const screen = await openView(
    <UserHoverCardForUser user={ana}>
      <button type="button">Ana</button>
    </UserHoverCardForUser>,
  );
  await userEvent.hover(screen.getByRole("button", { name: "Ana" }));
  await expect
    .element(screen.getByRole("link", { name: "View profile" }))
    .toHaveAttribute("href", "/users/user_ana");
  const copy = screen.getByRole("button", { name: "Copy to clipboard" });
  await userEvent.click(copy);
  // The button is looked up by its name, so finding it still there means that the label hasn't
  // turned into "Copied".
  await expect.element(copy).toBeVisible();
  write.mockResolvedValueOnce();
  await userEvent.click(copy);
  await expect.element(screen.getByRole("button", { name: "Copied" })).toBeVisible();
  expect(write.mock.calls).toEqual([["ana@example.com"], ["ana@example.com"]]);
});

test("a bot's card has a profile, but neither address nor title", async () => {
  // Has an address and a title on purpose: without them the test couldn't tell that the card
  // leaves them out.
  const bot: User = {
    id: "user_bot",
    type: "bot",
    full_name: "Digest",
    email: "bot-1@example.com",
    title: "Bot",
  };
  const screen = await openView(
    <UserHoverCardForUser user={bot}>
      <button type="button">Who?</button>
    </UserHoverCardForUser>,
  );
  await userEvent.hover(screen.getByRole("button"));
  // The initial "D", the name "Digest" and the link's text. An address or title would stand
  // between the last two and break the exact match.
  await expect.poll(() => popupText("hover-card")).toBe("DDigestView profile");
});

test("a mention names the person once it knows them, and tells why when it doesn't", async () => {
  const { asked } = fakeService({
    "POST /users/by_ids": async (request: Request) => {
      const { user_ids: ids } = (await request.json()) as { user_ids: string[] };
      // One "broken" id refuses the whole request, so Ana stays nameless if her id is ever sent
      // along with it. An id that isn't known gets a successful but empty answer, which is a
      // different case from a failure.
      return ids.includes("broken")
        ? refuse(500)
        : Response.json({ data: ids.includes(ana.id) ? [ana] : [] });
    },
  });
  const screen = await openView(
    <>
      <UserMention userId={ana.id} fallbackLabel="Ana" analyticsCategory="test" />
      <UserMention userId={ana.id} analyticsCategory="test" linkToProfile={false} />
      <UserMention userId="gone" analyticsCategory="test" />
      <UserMention userId="broken" fallbackLabel="Jo Reed" analyticsCategory="test" />
    </>,
  );
  await expect
    .element(screen.getByRole("link", { name: "@Ana Ruiz" }))
    .toHaveAttribute("data-tab-title", "Ana Ruiz");
  // Both mentions of Ana show her full name, but the one with `linkToProfile={false}` must not be
  // a link.
  expect(
    screen
      .getByText("@Ana Ruiz")
      .elements()
      .map((chip) => chip.tagName),
  ).toEqual(["A", "SPAN"]);
  // Four mentions hold three different ids: the two of Ana share one request.
  expect(asked()).toHaveLength(3);
  // Without a label and without a person, the chip itself says that the user is unknown. The
  // failed one below keeps its label, and only the tooltip tells of the failure.
  await userEvent.hover(screen.getByText("@Unknown user"));
  await expect.poll(() => popupText("tooltip")).toBe("Unknown user");
  await userEvent.hover(screen.getByText("@Jo Reed"));
  await expect.poll(() => popupText("tooltip")).toBe("Could not load this user");
});

test("a mention keeps the keyboard's focus while its person gets known", async () => {
  // A promise runs its callback at once, so `answer` is already the real `resolve` before the
  // service can be asked.
  let answer = () => {};
  const mayAnswer = new Promise<void>((resolve) => {
    answer = resolve;
  });
  fakeService({
    "POST /users/by_ids": async () => {
      await mayAnswer;
      return Response.json({ data: [ana] });
    },
  });
  const screen = await openView(<UserMention userId={ana.id} fallbackLabel="Ana" analyticsCategory="test" />);
  const link = screen.getByRole("link", { name: "@Ana", exact: true }).element() as HTMLElement;
  link.focus();
  answer();
  // Focus is lost when an element is replaced, so this holds only if the same `a` is kept and just
  // its text changes. The hover below uses that element again, now to open the card.
  await expect.element(screen.getByRole("link", { name: "@Ana Ruiz" })).toHaveFocus();
  await userEvent.hover(link);
  await expect.poll(() => popupText("hover-card")).toContain("View profile");
});

test("a markdown text shows its mentions, and leaves links and code as they are", async () => {
  // Writes out the attributes that `remarkMentions` sets, so that the kind and target can be read
  // in the text.
  const mention = (props: Record<string, string>) => (
    <mark
      data-token={props["data-mention-token"]}
    >{`${props["data-mention-kind"]} ${props["data-mention-target"]}`}</mark>
  );
  // The asterisks in the label would be emphasis in markdown; the token has to come through whole
  // nevertheless.
  const group = userMentionToken("group", "group_1", "Design *and* ops");
  const screen = await render(
    <Markdown remarkPlugins={[remarkMentions]} components={{ mention } as object}>
      {`**Ask ${group}** or <user:user_ana/Ana Ruiz>, [user:1](https://example.com), \`${group}\``}
    </Markdown>,
  );
  await expect.element(screen.getByText("group group_1")).toHaveAttribute("data-token", group);
  // The mentions inside bold and plain text are replaced, while the link's "user:1" and the token
  // in backticks stay as written.
  expect(screen.container.textContent).toBe(`Ask group group_1 or user user_ana, user:1, ${group}`);
});
