/*
 * Tests the key dialog and the calendar dialog in a browser, by clicks and keys against a fake
 * service. Answers are held back with `later`, so a test can look at what is shown while a request
 * is still open. The calendar tests share `openCalendars`, whose service remembers a selection
 * only when the save wasn't refused.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ConfiguredCalendar, Connection } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { changesAnswered } from "@/client/testing/changes-answered";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { ApiKeyConnectDialog } from "./api-key-connect-dialog";
import { ManageCalendarsDialog } from "./manage-calendars-dialog";

/** An answer that comes when the test says so. */
function later<Value>() {
  // The empty function is only there until the promise is made. A promise runs its callback at
  // once, so the real `resolve` is in place before `later` returns.
  let resolve: (value: Value) => void = () => {};
  const promise = new Promise<Value>((settle) => {
    resolve = settle;
  });
  return { promise, resolve: (value: Value) => resolve(value) };
}

/**
 * Without an argument the data still is of kind "api_key" but has no key type, which is the case
 * where nothing is offered.
 */
const connectorWith = (key_type?: string): Connection => ({
  name: "Docs",
  slug: "docs",
  enabled: true,
  connected: false,
  data: { type: "api_key", api_key: { key_type } },
});

test("a service is connected once, when all that its key needs is there", async () => {
  const answer = later<Response>();
  // The answer stays open until the test resolves it, which gives time to see the saving state.
  const service = fakeService({ "POST /user_api_keys": () => answer.promise });
  await openView(
    <ApiKeyConnectDialog connection={connectorWith("mintlify")} trigger={<Button>Open</Button>} />,
  );
  await userEvent.click(page.getByRole("button", { name: "Open" }));
  await userEvent.fill(page.getByLabelText("API Key"), " key-4711 ");
  await userEvent.keyboard("{Enter}");
  // The domain is still empty, so Enter must not have sent the key.
  expect(service.requests).toEqual([]);

  // Who looks up the domain finds the key again.
  await userEvent.click(page.getByRole("button", { name: "Cancel" }));
  await userEvent.click(page.getByRole("button", { name: "Open" }));
  await userEvent.fill(page.getByLabelText("Domain"), "docs.example");
  // The second Enter comes while the first request is unanswered, and must not lead to a second
  // one.
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.element(page.getByRole("button", { name: "Connecting..." })).toBeDisabled();
  answer.resolve(Response.json({ data: null }));
  await expect.element(page.getByText("Docs connected successfully!")).toBeVisible();
  expect(service.asked()).toEqual(["POST /user_api_keys"]);
  // The spaces around the key are gone, and the project ID is sent although it was never filled
  // in.
  expect(await service.requests[0]?.json()).toEqual({
    type: "mintlify",
    key: "key-4711",
    domain: "docs.example",
    project_id: "",
  });
  await userEvent.click(page.getByRole("button", { name: "Open" }));
  // A completed save empties the entries, unlike the cancel above.
  await expect.element(page.getByLabelText("API Key")).toHaveValue("");
});

test("a connector that takes no key offers no form for one", async () => {
  await openView(<ApiKeyConnectDialog connection={connectorWith()} trigger={<Button>Open</Button>} />);
  // The trigger is missing too, not just the dialog behind it.
  await expect.element(page.getByRole("button", { name: "Open" })).not.toBeInTheDocument();
});

const CALENDARS = "GET /calendar/configured_calendars";
const SELECTION = "PUT /calendar/configured_calendars";

/** Two calendars of which the first is synced, and a service that keeps what is chosen. */
async function openCalendars(save: (ids: string[]) => Promise<Response | undefined>) {
  // What the service holds. It starts with "own" and changes only after `save` has answered
  // without a refusal.
  let selected = ["own"];
  const list = () =>
    ["own", "team"].map(
      (id): ConfiguredCalendar => ({ calendar: { id, name: id }, selected: selected.includes(id) }),
    );
  fakeService({
    [CALENDARS]: () => Response.json({ data: list() }),
    [SELECTION]: async (request: Request) => {
      const { calendar_ids: ids } = await request.json();
      // Undefined accepts the selection; a response is returned as the refusal.
      const refusal = await save(ids);
      if (refusal) return refusal;
      selected = ids;
      return Response.json({ data: list() });
    },
  });
  await openView(<ManageCalendarsDialog accountId="account_1" open onOpenChange={() => {}} />);
  return { own: page.getByRole("switch", { name: "own" }), team: page.getByRole("switch", { name: "team" }) };
}

test("quick choices of calendars show at once and arrive in their order", async () => {
  const first = later<undefined>();
  const saves: string[][] = [];
  const { own, team } = await openCalendars((ids) => {
    saves.push(ids);
    // The ids were pushed just before, so a length of 1 means the first save. Only that one is
    // held open.
    return saves.length === 1 ? first.promise : Promise.resolve(undefined);
  });
  await userEvent.click(team);
  await userEvent.click(own);
  await expect.element(team).toBeChecked();
  await expect.element(own).not.toBeChecked();
  // Both switches have changed already, yet the second save still waits for the first.
  await expect.poll(() => saves).toEqual([["own", "team"]]);
  first.resolve(undefined);
  // Each save carries the whole selection: "team" was added by the first click, and "own" is
  // dropped by the second.
  await expect.poll(() => saves).toEqual([["own", "team"], ["team"]]);
  await changesAnswered();
});

test("a choice that can't be saved is taken back, and the next one goes without it", async () => {
  const first = later<Response>();
  const saves: string[][] = [];
  const { own, team } = await openCalendars((ids) => {
    saves.push(ids);
    return saves.length === 1 ? first.promise : Promise.resolve(undefined);
  });
  await userEvent.click(team);
  await userEvent.click(own);
  // Refused only after both clicks, so the second choice was made while the first was still shown.
  first.resolve(refuse(503, "The calendar service is away."));
  await expect.element(page.getByText("The calendar service is away.")).toBeVisible();
  await expect.element(team).not.toBeChecked();
  await expect.element(own).not.toBeChecked();
  // The second body is built after the first save has failed. "team" is taken back by then and
  // "own" is off, which leaves an empty selection.
  await expect.poll(() => saves).toEqual([["own", "team"], []]);
});
