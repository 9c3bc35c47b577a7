/*
 * Runs the whole profile page in a browser against a fake service and checks what the person sees
 * as well as what is sent. Each test opens the page with its own user, acts on it, and compares
 * the collected changes with an exact object, so a property sent by mistake fails it too. Changes
 * may arrive late, which is why most checks poll.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { CurrentUser } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { ProfileSettingsPage } from "./profile-settings-page";

const CODES = ["coding_agent"];

async function open(user: Partial<CurrentUser> = {}) {
  // Properties given by a test come last and win over the common ones.
  const person = { ...ana, organization: { id: "org_1", name: "Northwind" }, ...user };
  // Collects the bodies of all PATCH requests. The tests hold this very object, so it has to be
  // changed in place and not replaced.
  const sent: Record<string, unknown> = {};
  fakeService({
    "GET /users/me/coding_agents": {
      data: [
        { listing_id: "a", name: "Connected", connected: true, capabilities: CODES },
        { listing_id: "b", name: "Not connected", connected: false, capabilities: CODES },
        { listing_id: "c", name: "No coder", connected: true, capabilities: [] },
      ],
    },
    "GET /organization/llm-models": { data: { models: [] } },
    "PATCH /users/me": async (request: Request) => {
      // Later changes are added to earlier ones: after `first_name` and then `last_name` both are
      // in `sent`, whether they came in one request or two.
      Object.assign(sent, await request.json());
      // Answers with every change so far, as a real service would. The picture is null in each
      // answer, which is what its removal needs.
      return Response.json({ data: { ...person, ...sent, profile_picture_url: null } });
    },
  });
  const screen = await openView(
    <SidebarProvider>
      <ProfileSettingsPage />
    </SidebarProvider>,
    { user: person },
  );
  return { screen, sent };
}

test("both names typed in quick succession are stored", async () => {
  const { screen, sent } = await open({ first_name: "Ana", last_name: "Ruiz" });
  await screen.getByLabelText("First name").fill("Anna");
  await screen.getByLabelText("Last name").fill("Berg");
  await expect.poll(() => sent).toEqual({ first_name: "Anna", last_name: "Berg" });
});

test("old instructions are gone for good once their text is cleared", async () => {
  const { screen, sent } = await open({ instructions: "Be brief" });
  await expect.element(screen.getByText("Not applied")).toBeVisible();
  // A space rather than nothing: the field must take blank text for cleared, and the space is sent
  // as typed.
  await screen.getByLabelText("Custom instructions").fill(" ");
  await expect.poll(() => screen.getByText("Not applied").elements()).toHaveLength(0);
  await expect.poll(() => sent).toEqual({ instructions: " " });
});

test("a removed picture is gone from the page and the service", async () => {
  // A data URL, so the picture needs no request of its own.
  const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg"/>')}`;
  const { screen, sent } = await open({ profile_picture_url: picture });
  await screen.getByRole("button", { name: "Remove user avatar" }).click();
  await expect.element(screen.getByRole("button", { name: "Upload" })).toBeVisible();
  expect(sent).toEqual({ avatar_file_id: null });
});

test("only connected coding agents can be the default one", async () => {
  const { screen, sent } = await open();
  // The select is disabled until the agents have arrived, so a click before that would find
  // nothing to open.
  await expect.element(screen.getByLabelText("Default coding agent")).toBeEnabled();
  await screen.getByLabelText("Default coding agent").click();
  await expect.element(screen.getByRole("option", { name: "Connected" })).toBeVisible();
  const names = screen
    .getByRole("option")
    .elements()
    .map((option) => option.textContent);
  // "Not connected" fails for want of a connection, "No coder" for want of the capability.
  expect(names).toEqual(["No preference", "Connected"]);
  await userEvent.click(screen.getByRole("option", { name: "Connected" }));
  await expect.poll(() => sent).toEqual({ default_coding_agent: "a" });
});
