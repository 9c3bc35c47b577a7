/*
 * Drives the share dialog in a browser against a fake service, and checks what it sends, what it
 * shows and when it closes. A test sets the permissions with share, opens the dialog, acts by
 * visible names and compares the recorded saves through sent. The canvas, the saves and the
 * answers are shared variables, so a test has to change them before the step that reads them.
 */
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas, CanvasPermission, CanvasPermissionsUpdate } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { makeGrant } from "@/client/things/sharing/model/grants";
import { ShareCanvasDialog } from "./share-canvas-dialog";

const [ben, mila, noah] = ["Ben Okafor", "Mila Novak", "Noah Adler"].map((full_name) => {
  const id = full_name.split(" ", 1)[0]?.toLowerCase() ?? "";
  return { id, full_name, email: `${id}@northwind.example` };
});
/**
 * Not mutable, so this entry is expected in none of the saved lists below.
 */
const creator = makeGrant({
  grantee_type: "user",
  grantee_user: ana,
  permission_level: "owner",
  source: "creator",
  mutable: false,
});
const editor = makeGrant({ grantee_type: "user", grantee_user: ben, permission_level: "editor" });
/**
 * Asks for owner, which the first test expects to be granted as editor.
 */
const request = makeGrant({ grantee_type: "request_access", grantee_user: mila, permission_level: "owner" });
const invitation = makeGrant({
  grantee_type: "pending_invitation",
  email: "jo@outside.example",
  permission_level: "viewer",
});

/**
 * What the service holds. The handlers read it at the time of the request, so changing it during a
 * test acts like a change made by somebody else.
 */
let canvas: Canvas;
let saves: CanvasPermissionsUpdate[];
/**
 * Keyed by method and path, so a test can replace one answer and put it back later.
 */
let answers: ReturnType<typeof fakeService>["answers"];

beforeEach(() => {
  saves = [];
  share(creator, editor, request, invitation);
  ({ answers } = fakeService({
    "GET /canvas/canvas_1": () => Response.json({ data: canvas }),
    "GET /users": { data: [ben, mila, noah] },
    "GET /groups": { data: [] },
    "PUT /canvas/canvas_1/permissions": async (sent: Request) => {
      // Records the body but doesn't apply it to the canvas, so tests look at saves and not at
      // what is read afterwards.
      saves.push(await sent.json());
      return Response.json({ data: canvas });
    },
  }));
});

/**
 * Builds on the canvas as it was: the level goes back to owner, while fields not named here, such
 * as canvas_type, are carried over.
 */
function share(...permissions: CanvasPermission[]): void {
  canvas = { ...canvas, id: "canvas_1", type: "detailed", current_permission_level: "owner", permissions };
}

/**
 * Applies its fields after share has run, which is how a test gets a level other than owner.
 */
async function openDialog(more: Partial<Canvas> = {}) {
  canvas = { ...canvas, ...more };
  const changes: boolean[] = [];
  await openView(
    <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
      <ShareCanvasDialog canvasId="canvas_1" open onOpenChange={(isOpen) => changes.push(isOpen)} />
    </FeedbackDialogContext>,
    { user: { organization: { id: "org_1", name: "Northwind" } } },
  );
  // The open prop stays true, so closing is seen by the dialog asking for it and not by its
  // leaving the page.
  return { isClosed: () => changes.includes(false) };
}

const button = (name: string) => page.getByRole("button", { name, exact: true });
const row = (name: string) => page.getByRole("group", { name, exact: true });
/**
 * Writes each entry as one short string and drops empty parts: a changed level reads "user ben
 * viewer", and an invitation that is to be mailed ends in "true".
 */
const sent = () =>
  saves.map(({ permissions }) =>
    permissions.map((entry) =>
      [
        entry.grantee_type,
        entry.grantee_user_id ?? entry.email,
        entry.permission_level,
        entry.send_invitation,
      ]
        .filter(Boolean)
        .join(" "),
    ),
  );

test("what others granted meanwhile stays when somebody saves", async () => {
  const { isClosed } = await openDialog();
  await userEvent.click(row("Ben Okafor").getByRole("button"));
  await userEvent.click(page.getByRole("menuitemradio", { name: "Viewer" }));
  // Nobody becomes an owner by asking.
  await userEvent.click(button("Approve"));
  await userEvent.click(button("Send invitation"));
  // Noah is added on the service after the dialog was opened. He can be in the saved list only if
  // the changes are applied to a newer list than the one first shown.
  const newer = makeGrant({ grantee_type: "user", grantee_user: noah, permission_level: "owner" });
  share(creator, editor, request, invitation, newer);
  await userEvent.click(button("Save"));
  await expect.poll(isClosed).toBe(true);
  // Ben has his new level, Noah is kept, and Mila's request has become a user entry at the end.
  expect(sent()).toEqual([
    [
      "user ben viewer",
      "pending_invitation jo@outside.example viewer true",
      "user noah owner",
      "user mila editor",
    ],
  ]);
});

test("people and addresses are added together, and told unless one wants it otherwise", async () => {
  share(creator);
  const { isClosed } = await openDialog();
  await userEvent.fill(page.getByRole("combobox"), "noah");
  await userEvent.click(page.getByRole("option", { name: "Noah" }));
  // The capital letter comes back in the saved entry, so the address is sent as typed.
  await userEvent.fill(page.getByRole("combobox"), "Jo@outside.example");
  await userEvent.click(page.getByRole("option", { name: "Invite by e-mail" }));
  await userEvent.click(button("Send"));
  await expect.poll(isClosed).toBe(true);
  expect(sent()).toEqual([["user noah editor", "pending_invitation Jo@outside.example editor true"]]);
  // Noah's entry has no flag of its own; telling him depends on this one, which covers the whole
  // save.
  expect(saves[0]?.notify).toBe(true);
});

test("a failed save keeps what was changed, and closing asks before it is lost", async () => {
  // Kept so that the same handler can answer the second attempt.
  const save = answers["PUT /canvas/canvas_1/permissions"];
  answers["PUT /canvas/canvas_1/permissions"] = () => refuse(500, "No room");
  const { isClosed } = await openDialog();
  await userEvent.click(button("Deny"));
  await userEvent.click(button("Save"));
  await expect.element(page.getByText("No room")).toBeVisible();
  // With a change unsaved, Escape brings up a question first. Cancel answers it by staying in the
  // dialog.
  await userEvent.keyboard("{Escape}");
  await userEvent.click(button("Cancel"));
  expect(isClosed()).toBe(false);
  answers["PUT /canvas/canvas_1/permissions"] = save;
  // Deny isn't clicked again, so this save can only leave out Mila's request if the draft outlived
  // the failure.
  await userEvent.click(button("Save"));
  await expect.poll(isClosed).toBe(true);
  // A single list, because the refused attempt never reached the handler that records. The
  // invitation has no "true", as nobody asked for its e-mail.
  expect(sent()).toEqual([["user ben editor", "pending_invitation jo@outside.example viewer"]]);
});

test("whoever goes back to the dialog from the question finds its buttons free", async () => {
  await openDialog();
  await userEvent.click(button("Deny"));
  await userEvent.click(page.getByRole("combobox"));
  // One Escape is for the picker's open list, the other for the dialog, which then asks about the
  // denied request.
  await userEvent.keyboard("{Escape}{Escape}");
  await userEvent.click(button("Cancel"));
  // Focus has to return to the field without opening its list again, which the next check
  // confirms.
  await expect.element(page.getByRole("combobox")).toHaveFocus();
  expect(page.getByRole("combobox").element().ariaExpanded).toBe("false");
});

test("who doesn't own the canvas reads who has access", async () => {
  // With every entry fixed, the request section and the button to send the invitation are gone
  // too, so only the footer's buttons remain to be counted.
  const fixed = [creator, editor, request, invitation].map((entry) => ({ ...entry, mutable: false }));
  share(...fixed);
  await openDialog({ current_permission_level: "editor" });
  await expect.element(row("jo@outside.example")).toHaveTextContent("Viewer");
  // textContent joins both labels of the copy button, which gives "Copy linkCopied".
  expect(
    page
      .getByRole("button")
      .elements()
      .map((each) => each.textContent?.trim()),
  ).toEqual(["Copy linkCopied", "Done"]);
  await expect.element(page.getByRole("switch")).toBeDisabled();
});

test("an automation is never public, and tells who would see its runs", async () => {
  // The organisation already has access, so the text to expect is the alert with "also", not the
  // warning beside the choice.
  share(creator, makeGrant({ grantee_type: "organization", permission_level: "viewer" }));
  await openDialog({ canvas_type: "agent" });
  await expect.element(page.getByText("Everyone in Northwind will also be able to see")).toBeVisible();
  // The canvas is still opened at owner level, so it is the type that disables the switch.
  await expect.element(page.getByRole("switch")).toBeDisabled();
});

test("a canvas that can't be read is tried again", async () => {
  const read = answers["GET /canvas/canvas_1"];
  // Has to be in place before the dialog opens, because opening it reads the canvas.
  answers["GET /canvas/canvas_1"] = () => refuse(500);
  await openDialog();
  await expect.element(button("Close")).toBeVisible();
  answers["GET /canvas/canvas_1"] = read;
  await userEvent.click(button("Try again"));
  await expect.element(row("Ben Okafor")).toBeVisible();
});
