/*
 * Runs the organisation's details and security pages in a browser against a fake service, and
 * checks what they send and what they show afterwards. `open` draws a page with default answers
 * that a test can override, and collects the bodies of changes to the organisation. `heldSaves`
 * leaves saves of the join instructions unanswered, so a test can type on while one is under way
 * and choose when, and how, it ends. Requests arrive some time after a keystroke, so the tests
 * poll for them.
 */
import type { ReactNode } from "react";
import { beforeAll, expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { OrganizationRole } from "@/api/types";
import { appEvents } from "@/client/core/api/app-events";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { changesAnswered } from "@/client/testing/changes-answered";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { returnToWindow } from "@/client/testing/return-to-window";
import { OrgDetailsPage } from "./details/org-details-page";
import { OrgSecurityPage } from "./security/org-security-page";

const organization = { id: "org_1", name: "Northwind" };
const directory = { id: "directory_1", name: "Staff", type: "genericScim" };

// Imports are cached, so the module is loaded once here and no test spends its waiting time on it.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

interface OpenOptions {
  readonly role?: OrganizationRole;
  readonly features?: Readonly<Record<string, boolean>>;
  readonly answers?: Parameters<typeof fakeService>[0];
}

/** Draws a page for somebody of Northwind. `bodies` holds what the service was sent. */
async function open(view: ReactNode, { role = "admin", features = {}, answers }: OpenOptions = {}) {
  const bodies: unknown[] = [];
  // `answers` is spread last, so a test's answer replaces the default for the same method and
  // path.
  const service = fakeService({
    "GET /organization/domains": {
      data: [{ id: "domain_1", domain: "northwind.example", state: "verified" }],
    },
    "GET /organization/sso_connections": { data: [] },
    "GET /organization/directories": { data: [] },
    "GET /organization/join_instructions": { data: { message: "Ask Ingrid", url: "https://old.example/" } },
    "PATCH /organization": async (request: Request) => {
      const changes = await request.json();
      bodies.push(changes);
      // Each answer starts from Northwind again: changes of an earlier request aren't carried
      // over.
      return Response.json({ data: { ...organization, ...changes } });
    },
    ...answers,
  });
  const screen = await openView(
    <SidebarProvider>
      <div className="w-full">{view}</div>
    </SidebarProvider>,
    {
      user: { role, organization },
      features,
    },
  );
  return { screen, service, bodies };
}

/** Answers the saves of the join instructions one by one, whenever a test wants it. */
function heldSaves() {
  const saves: { readonly body: unknown; readonly answer: (response: Response) => void }[] = [];
  const answer = async (request: Request) => {
    // The body is read before the save is listed, so a test that sees `saves` grow can check it at
    // once. The request then stays open until the test calls `answer`.
    const body = await request.json();
    return new Promise<Response>((resolve) => saves.push({ body, answer: resolve }));
  };
  return { saves, answers: { "PATCH /organization/join_instructions": answer } };
}

const stored = (url: string | null) => Response.json({ data: { message: "Ask Ingrid", url } });

test("an access link shows in its stored form, unless somebody has typed on since", async () => {
  const { saves, answers } = heldSaves();
  const { screen } = await open(<OrgSecurityPage />, { answers });
  const link = screen.getByRole("textbox", { name: "Access link" });

  // This differs from the link in the default answers, so Enter sends it. Nothing more is typed
  // before the answer, and the field takes on the stored form.
  await link.fill("wiki.example");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => saves.length).toBe(1);
  expect(saves[0]?.body).toEqual({ url: "wiki.example" });
  saves[0]?.answer(stored("https://wiki.example/"));
  await expect.element(link).toHaveValue("https://wiki.example/");

  await link.fill("it.example");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => saves.length).toBe(2);
  // Typed while the second save is held. Its answer must not overwrite this text, but is
  // remembered as the stored link, to which the refusal below falls back.
  await link.fill("it.example/join");
  saves[1]?.answer(stored("https://it.example/"));
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => saves.length).toBe(3);
  await expect.element(link).toHaveValue("it.example/join");

  // Refused, it falls back to what the service has.
  saves[2]?.answer(refuse(422, "No such page"));
  await expect.element(link).toHaveValue("https://it.example/");
  await expect.element(screen.getByText("No such page")).toBeVisible();

  // Also when somebody typed on before that was stored.
  for (const text of ["hr.example", "nowhere"]) {
    await link.fill(text);
    await userEvent.keyboard("{Enter}");
  }
  await expect.poll(() => saves.length).toBe(4);
  saves[3]?.answer(stored("https://hr.example/"));
  await expect.poll(() => saves.length).toBe(5);
  // The save before this one has been answered by now, so the field falls back to what that one
  // stored and not to the link from before both.
  saves[4]?.answer(refuse(422, "Nobody there"));
  await expect.element(screen.getByText("Nobody there")).toBeVisible();
  await expect.element(link).toHaveValue("https://hr.example/");

  await link.fill("");
  await userEvent.keyboard("{Enter}");
  // An emptied link is sent as null, not as an empty string.
  await expect.poll(() => saves[5]?.body).toEqual({ url: null });
  saves[5]?.answer(stored(null));
  await changesAnswered();
});

test("an access message is sent although its page is left from within the field", async () => {
  const { saves, answers } = heldSaves();
  const { screen } = await open(<OrgSecurityPage />, { answers });
  const message = screen.getByRole("textbox", { name: "Message" });
  await message.fill("Ask Ingrid ");
  // Only a trailing space differs from the stored message, so leaving the field sends nothing.
  await userEvent.tab();
  await message.fill("Ask Ben");
  // Taking the page away triggers the save here. Exactly one body may arrive: neither the earlier
  // blur nor a second save on the way out may add another.
  screen.unmount();
  await expect.poll(() => saves.map(({ body }) => body)).toEqual([{ message: "Ask Ben" }]);
  saves[0]?.answer(Response.json({ data: saves[0].body }));
  await changesAnswered();
});

test("what a directory keeps in step can be chosen only where there is one", async () => {
  const { screen, service, bodies } = await open(<OrgSecurityPage />);
  // `query()` below looks once without waiting, so the page has to have drawn something from the
  // service first.
  await expect.element(screen.getByText("northwind.example")).toBeVisible();
  expect(screen.getByRole("switch", { name: "Role" }).query()).toBeNull();

  // Somebody comes back from the identity service's page.
  service.answers["GET /organization/directories"] = { data: [directory] };
  // The new fake answer alone changes nothing on screen; the page asks again when its window gets
  // the focus.
  await returnToWindow();
  await screen.getByRole("switch", { name: "Role" }).click();
  await expect.poll(() => bodies).toEqual([{ scim_synced_attributes: { role: true } }]);
  await expect.element(screen.getByText("Generic SCIM")).toBeVisible();
});

test("members see the organization's settings, and why they can't change them", async () => {
  const { screen } = await open(<OrgDetailsPage />, { role: "member" });
  await expect.element(screen.getByLabelText("Organization name")).toBeDisabled();
  await expect.element(screen.getByRole("button", { name: "Delete organization" })).toBeDisabled();
  // Counts over the whole page, so a further setting with this reason changes the number.
  expect(screen.getByRole("note", { name: "Only admins can change this setting" }).elements()).toHaveLength(
    9,
  );
});

test("an organization never loses its name, however it is typed anew", async () => {
  const { screen, bodies } = await open(<OrgDetailsPage />, { features: { agent_templates: true } });
  await expect.element(screen.getByText("Require approval for Marketplace listings")).toBeVisible();
  const name = screen.getByLabelText("Organization name");
  await name.fill("");
  // At once: half a name is saved too, where the typing takes long.
  await name.fill("Southwind ");
  // Exactly one change: the emptied name wasn't sent, and the trailing space was cut off.
  await expect.poll(() => bodies).toEqual([{ name: "Southwind" }]);
  // A name of spaces alone counts as empty: leaving the field brings the last name back and sends
  // nothing more.
  await name.fill(" ");
  await userEvent.tab();
  await expect.element(name).toHaveValue("Southwind");
  expect(bodies).toHaveLength(1);
  await changesAnswered();
});

test("an organization is deleted only by whoever types its name", async () => {
  let ended = 0;
  // `on` returns the function that ends the listening, which runs once the test is done.
  onTestFinished(appEvents.on("sign-out", () => ended++));
  const { screen, service } = await open(<OrgDetailsPage />, {
    answers: { "DELETE /organization": { data: null } },
  });
  await screen.getByRole("button", { name: "Delete organization" }).click();
  const dialog = screen.getByRole("alertdialog", { name: "Delete Northwind?" });
  const field = dialog.getByLabelText("Type “Northwind” to confirm");
  // Capitals matter in the comparison: “northwind” leaves the button disabled, and Enter sends
  // nothing either.
  await field.fill("northwind");
  await userEvent.keyboard("{Enter}");
  await expect.element(dialog.getByRole("button", { name: "Delete organization" })).toBeDisabled();
  expect(service.asked()).not.toContain("DELETE /organization");
  await field.fill("Northwind");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => ended).toBe(1);
});
