/*
 * Opens the view of one channel in a browser against a fake service and checks what admins and
 * members see and can do. Each test goes through openChannel, which sets the answers, signs a user
 * in and draws the channel as a page or a card. The record of answers is shared with the running
 * view: a test changes an entry after opening to make the same request fail first and succeed
 * later. Most expectations wait and retry, so a check that something is absent usually follows one
 * for something that must have appeared.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CurrentUser, OrgConnection } from "@/api/types";
import { useOrgChannelStatuses } from "@/client/connections/channels/catalogue/use-org-channel-statuses";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import type { OrgChannelKey } from "@/client/things/connection/org-channel-systems";
import type { OrgChannelSurface } from "./org-channel-context";
import { OrgChannelView } from "./org-channel-view";

/**
 * Answers are keyed by method and path. Tests reuse this key to replace the list of connections,
 * both when opening and halfway through.
 */
const LIST = "GET /integrations/org_connections";
const ADMINS_ONLY = "Only admins can manage organization connections";

/**
 * The id doubles as the name and the organisation's name, so a test can find a workspace on the
 * screen by the id it gave. What is in `more` comes last and replaces whole fields, `data`
 * included.
 */
const slack = (id: string, is_default = false, more: Partial<OrgConnection> = {}): OrgConnection => ({
  id,
  name: id,
  editable: true,
  data: { type: "slack", organization_name: id, is_default },
  ...more,
});

const github: OrgConnection = {
  id: "github_1",
  name: "Northwind",
  data: { type: "github_installation", login: "northwind" },
};

/**
 * Whatever is left out stands for a page without connections, seen by the default user.
 */
interface ChannelOptions {
  readonly connections?: readonly OrgConnection[];
  readonly answers?: Record<string, unknown>;
  readonly user?: Partial<CurrentUser>;
  readonly kind?: OrgChannelSurface["kind"];
}

/**
 * Opens the view and hands back the fake service, so that a test can change its answers or look at
 * the requests it received.
 */
async function openChannel(
  channelKey: OrgChannelKey,
  { connections = [], answers = {}, user = {}, kind = "page" }: ChannelOptions = {},
) {
  // A test's own answers are spread last and win over these defaults, which is how a test makes
  // the list itself fail.
  const service = fakeService({ [LIST]: { data: connections }, "GET /spaces": { data: [] }, ...answers });
  const organization = { id: "org_1", name: "Northwind" };
  await openView(
    <FeedbackDialogProvider>
      <Channel channelKey={channelKey} kind={kind} />
    </FeedbackDialogProvider>,
    { user: { organization, ...user } },
  );
  return service;
}

interface ChannelProps {
  readonly channelKey: OrgChannelKey;
  readonly kind: OrgChannelSurface["kind"];
}

/**
 * Looks the channel up among the statuses on every render, so a list that is loaded again reaches
 * the view. Nothing is drawn while there is no status for the key. Only the page surface carries
 * the connection status; a card is given its kind alone.
 */
function Channel({ channelKey, kind }: ChannelProps) {
  const status = useOrgChannelStatuses().find(({ channel }) => channel.key === channelKey);
  if (!status) return null;
  const surface = kind === "page" ? { kind, connection: status } : { kind };
  return <OrgChannelView channel={status.channel} surface={surface} />;
}

/**
 * Names must match exactly, because "Connect" would otherwise find "Connected" as well.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
const link = (name: string) => page.getByRole("link", { name, exact: true });
const menuItem = (name: string) => page.getByRole("menuitem", { name });
/**
 * A locator is looked up anew whenever it is used, so one made here serves every test.
 */
const connections = page.getByRole("region", { name: "Connections" });

test("an admin makes another workspace the default, and hears when that fails", async () => {
  // The path holds the workspace that is to become the default, here Support.
  const change = "POST /integrations/slack/installations/Support/default";
  const { answers } = await openChannel("slack", {
    connections: [slack("Northwind", true), slack("Support")],
    answers: { [change]: () => refuse(500, "Slack is away") },
  });
  // The lookahead makes sure that the mark stands behind Northwind and not behind Support too.
  await expect.element(connections).toHaveTextContent(/NorthwindDefault.*Support(?!Default)/);
  await button("Connected").first().click();
  await expect.element(menuItem("View details")).toBeVisible();
  await expect.element(menuItem("Make default")).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");

  // Both workspaces have a button with the same name, so the one of Support is sought within its
  // group.
  const support = page.getByRole("group", { name: "Support" });
  await support.getByRole("button", { name: "Connected" }).click();
  await menuItem("Make default").click();
  await expect.element(page.getByText("Slack is away")).toBeVisible();
  await expect.element(connections).toHaveTextContent(/NorthwindDefault/);

  // The answer for the list stays as it was, with Northwind as the default, so the swap expected
  // below can't come from loading that list again.
  answers[change] = { data: null };
  await button("Connected").last().click();
  await menuItem("Make default").click();
  await expect.element(page.getByText("Support is now default")).toBeVisible();
  await expect.element(connections).toHaveTextContent(/Northwind(?!Default).*SupportDefault/);
});

test("members see how a channel stands, and why they can't change it", async () => {
  // Only admins are to be told about this, so a member must not see the description although the
  // connection has one.
  const broken = { should_reauthorize: true, reauthorize_description: "Slack has removed the app." };
  const options = { connections: [slack("Northwind", true, broken), slack("Support")] };
  await openChannel("slack", { ...options, user: { role: "member" } });
  await expect.element(button("Add Slack workspace")).toBeDisabled();
  await expect.element(page.getByLabelText(ADMINS_ONLY)).toBeVisible();
  await expect.element(page.getByRole("switch", { name: "Auto-join channels" })).toBeDisabled();
  await expect.element(page.getByText("Slack has removed the app.")).not.toBeInTheDocument();
  await button("Connected").last().click();
  await expect.element(menuItem("View details")).toBeEnabled();
  // The two actions are withheld in different ways: disconnecting stays in the menu but is
  // disabled, while making a workspace the default is left out.
  await expect.element(menuItem("Disconnect")).toHaveAttribute("aria-disabled", "true");
  await expect.element(menuItem("Make default")).not.toBeInTheDocument();
});

test.each([
  ["page", "", "Reconnect this channel to continue using it."],
  ["card", "Linear **ended** the sign-in.", "Linear ended the sign-in."],
] as const)("admins are told on the %s what must be connected again", async (kind, description, text) => {
  // In the card's case the description has Markdown emphasis, and the text looked for has no
  // asterisks.
  const linear: OrgConnection = {
    id: "linear_1",
    name: "Northwind",
    should_reauthorize: true,
    reauthorize_description: description,
    data: { type: "linear", organization_name: "Northwind" },
  };
  await openChannel("linear", { kind, connections: [linear] });
  await expect.element(page.getByText(text)).toBeVisible();
  await expect.element(link("Reconnect")).toHaveAttribute("href", expect.stringContaining("/linear/connect"));
});

test("a channel that may have several connections offers a further one after the first", async () => {
  const { answers } = await openChannel("github");
  await expect.element(link("Connect")).toBeVisible();
  await expect.element(page.getByRole("switch")).not.toBeInTheDocument();
  // Set before the click, so that a load that follows it finds the new connection.
  answers[LIST] = { data: [github] };
  // Connecting goes on in another window, which the test has no use for.
  link("Connect")
    .element()
    .addEventListener("click", (event) => event.preventDefault());
  await link("Connect").click();
  await expect.element(link("Add GitHub org")).toBeVisible();
  // This count is taken once and isn't retried, so the wait for the link above has to come first.
  // Four is also the number of github_ fields that useChannelSetting accepts.
  expect(page.getByRole("switch").elements()).toHaveLength(4);
});

test("whoever disconnects by keyboard goes on where the channel is connected", async () => {
  const remove = "DELETE /integrations/org_connections/github_1";
  const { answers } = await openChannel("github", {
    connections: [github],
    answers: { [remove]: () => refuse(500) },
  });
  // Waits until the button is no longer busy, as the second call follows a removal that has just
  // failed. End moves to the last item of the menu, so the test relies on disconnecting being last
  // there.
  const disconnect = async () => {
    await expect.element(button("Connected")).toHaveAttribute("aria-busy", "false");
    (button("Connected").element() as HTMLElement).focus();
    await userEvent.keyboard("{Enter}");
    await expect.element(menuItem("View details")).toHaveFocus();
    await userEvent.keyboard("{End}{Enter}");
  };
  await disconnect();
  await expect.element(page.getByText(/^Failed to disconnect/)).toBeVisible();
  await expect.element(button("Connected")).toHaveFocus();
  // The list becomes empty only when the removal is requested. The button for the connection is
  // then gone, and the focus must move to the link that takes its place.
  answers[remove] = () => {
    answers[LIST] = { data: [] };
    return Response.json({});
  };
  await disconnect();
  await expect.element(link("Connect")).toHaveFocus();
});

test("a switch changes its own field of the organisation", async () => {
  const { requests } = await openChannel("github", {
    connections: [github],
    answers: { "PATCH /organization": {} },
  });
  const approve = page.getByRole("switch", { name: "Allow approving pull requests" });
  await approve.click();
  await expect.element(approve).toBeChecked();
  // The switch may show its new state before the request has gone out, so the request is polled
  // for.
  const change = () => requests.find(({ method }) => method === "PATCH");
  await expect.poll(change).toBeDefined();
  // Compares the whole body: any further field that was sent along would fail the test.
  expect(await change()?.json()).toEqual({ github_review_can_approve: true });
});

test("a connected channel that has been switched off can't be changed", async () => {
  const zoom: OrgConnection = { id: "zoom_1", name: "Zoom", data: { type: "zoom", account_id: "acct_1" } };
  // The connection also asks to be connected again, which shows that being switched off outweighs
  // that: no link to reconnect is offered.
  await openChannel("zoom", { connections: [{ ...zoom, should_reauthorize: true }] });
  await expect.element(connections).toHaveTextContent("acct_1");
  await expect.element(button("Connected")).toBeDisabled();
  await expect.element(link("Reconnect")).not.toBeInTheDocument();
});

test("the address for mails can be opened again after a failure", async () => {
  const enable = "POST /integrations/ingress-email/connect";
  const { answers } = await openChannel("ingress_email", { answers: { [enable]: () => refuse(500) } });
  await button("Connect").click();
  await expect.element(page.getByText("Failed to enable ingress email. Please try again.")).toBeVisible();
  answers[enable] = { data: null };
  const data = { type: "ingress_email", ingress_email: "northwind@inbound.example" };
  // From here on the list has the address, so a load after the second attempt can show it.
  answers[LIST] = { data: [{ id: "email_1", name: "Email", data }] };
  await button("Connect").click();
  await expect.element(page.getByText("northwind@inbound.example")).toBeVisible();
  await expect.element(button("Connected")).toHaveFocus();
});

test("an address from outside that isn't one of the web is no link", async () => {
  // Without the const assertion, the type would widen to a string and no longer fit the data of a
  // connection.
  const data = {
    type: "slack",
    organization_name: "Northwind",
    organization_url: "javascript:alert(1)",
  } as const;
  await openChannel("slack", { connections: [slack("Northwind", true, { data })] });
  // Waiting for the name matters: before the list is drawn there is no link either, and the next
  // check would pass too early.
  await expect.element(connections).toHaveTextContent("Northwind");
  await expect.element(connections.getByRole("link")).not.toBeInTheDocument();
});

test("a channel whose connections can't be loaded says so and offers nothing to press but another try", async () => {
  const { answers } = await openChannel("slack", { answers: { [LIST]: () => refuse(500) } });
  await expect.element(page.getByText("Failed to load channel")).toBeVisible();
  await expect.element(link("Connect")).not.toBeInTheDocument();
  // The failed load must be replaced before the button is pressed, since the new try asks for the
  // same key.
  answers[LIST] = { data: [slack("Northwind", true)] };
  await button("Try again").click();
  await expect.element(connections).toHaveTextContent("Northwind");
});
