/*
 * Drives the dialog for adding a server, the deletion and the technical details in a real browser
 * against a fake service. Answers are keyed by method and path and set up before the view opens;
 * some tests replace one midway to follow a refusal with a success or to try another redirect.
 * Elements are found by label, role or text, and the outcome is read from the page, the recorded
 * requests or a spy.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Connection, McpServerDetails as Details, McpServer } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { Button } from "@/client/kit/buttons/button";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { env } from "@/shared/env/page-env";
import { CustomMcpServerDialog } from "./custom-mcp-server-dialog";
import { deleteMcpServer } from "./delete-mcp-server";
import { McpServerDetails } from "./details/mcp-server-details";

/**
 * The key under which the fake service finds its answer, used both to set it up and to replace it
 * later.
 */
const SERVERS = "POST /mcp/servers";
const KEY = "key-4711";

/**
 * Has no header template and no stored settings, so a test adds just what it is about.
 */
const warehouse: McpServer = {
  id: "mcp_1",
  name: "Warehouse",
  protocol: "streamable_http",
  url: "https://warehouse.example/mcp",
};

/** The form for a new server, filled in. */
async function fillNewServer() {
  // Goes through the trigger, so opening the dialog is part of what is tested.
  await openView(<CustomMcpServerDialog mode="create" trigger={<Button>Add</Button>} />);
  await userEvent.click(page.getByRole("button", { name: "Add" }));
  await userEvent.fill(page.getByLabelText("Server Name"), "Depot");
  await userEvent.fill(page.getByLabelText("Server URL"), "https://depot.example/mcp");
  await userEvent.click(page.getByRole("button", { name: "Add header" }));
  await userEvent.fill(page.getByLabelText("Header name"), "X-Key");
  // Filled last, which leaves the focus in this field: the tests then press Enter to send the form
  // from there.
  await userEvent.fill(page.getByLabelText("Header value"), KEY);
}

test("a refused server leaves the form as it was, and its key stays out of the log", async () => {
  // Replaced by a function that does nothing, so the expected error isn't logged for real while
  // its arguments are recorded.
  const log = vi.spyOn(appBridge.logger, "error").mockImplementation(() => {});
  const service = fakeService({ [SERVERS]: () => refuse(422, "The server refuses the key.") });
  await fillNewServer();
  await expect.element(page.getByLabelText("Header value")).toHaveAttribute("type", "password");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("The server refuses the key.")).toBeVisible();
  // The values must survive the refusal, since the second attempt below sends the form without
  // filling it in again.
  await expect.element(page.getByLabelText("Header value")).toHaveValue(KEY);
  // The details are compared as a whole, so an extra property, such as the request's body with the
  // key in it, would fail here.
  expect(log).toHaveBeenCalledWith("Failed to add MCP server", {
    status: 422,
    code: null,
    requestId: "req_1",
  });

  // From here on the same path succeeds, while the dialog is still open with the old values.
  service.answers[SERVERS] = { data: { connected: true } };
  await userEvent.click(page.getByRole("button", { name: "Add server" }));
  await expect.element(page.getByText("MCP server added successfully!")).toBeVisible();
  await expect.element(page.getByLabelText("Server Name")).not.toBeInTheDocument();
});

test("a server that wants a sign-in has its page opened, unless the address would run code", async () => {
  // Keeps a real tab from opening. Null is also what browsers return from `window.open` when
  // `noopener` is set.
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  const address = "https://depot.example/authorize";
  const service = fakeService({ [SERVERS]: { data: { connected: false, redirect_url: address } } });
  await fillNewServer();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByLabelText("Server Name")).not.toBeInTheDocument();
  // `noopener` leaves the opened page without a handle on this one, and `noreferrer` keeps this
  // page's address from it.
  expect(open).toHaveBeenCalledExactlyOnceWith(address, "_blank", "noopener,noreferrer");

  // The second round uses the same spy without a reset, so its count carries over.
  service.answers[SERVERS] = { data: { connected: false, redirect_url: "javascript:alert(1)" } };
  await userEvent.click(page.getByRole("button", { name: "Add" }));
  // Nothing is left of the server before.
  await expect.element(page.getByLabelText("Server Name")).toHaveValue("");
  await userEvent.fill(page.getByLabelText("Server Name"), "Depot");
  await userEvent.fill(page.getByLabelText("Server URL"), "https://depot.example/mcp");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByLabelText("Server Name")).not.toBeInTheDocument();
  // Still the one call from the first round: the dialog closed, but the `javascript:` address
  // wasn't opened.
  expect(open).toHaveBeenCalledOnce();
});

test("the key of a listed server goes into the header that its listing names", async () => {
  const service = fakeService({ [SERVERS]: { data: { connected: true } } });
  // The pattern splits into the prefix `Bearer ` and the placeholder `API key`; the header's name
  // comes from the object's key.
  const listed = { ...warehouse, custom_headers_template: { Authorization: "Bearer {API key}" } };
  await openView(
    <CustomMcpServerDialog mode="create" preFilledData={listed} trigger={<Button>Connect</Button>} />,
  );
  await userEvent.click(page.getByRole("button", { name: "Connect" }));
  await userEvent.fill(page.getByLabelText("API Key"), KEY);
  // The form already holds the value with its prefix, and the field has to show the key without
  // it.
  await expect.element(page.getByLabelText("API Key")).toHaveValue(KEY);
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("MCP server added successfully!")).toBeVisible();
  // Read after the success message, when the request has surely been made. Searching by method
  // skips other requests that the view may have sent.
  const sent = await service.requests.find(({ method }) => method === "POST")?.json();
  // Compares the named fields alone. The name wasn't typed here, so it must have come from the
  // listing.
  expect(sent).toMatchObject({ name: "Warehouse", custom_headers: { Authorization: `Bearer ${KEY}` } });
});

test("a server is deleted at the service's own address only", async () => {
  // Built from the same base address as the app's own, so the test holds whatever the environment
  // sets.
  const own = `${env.KORVEL_SERVER_BASE_URL}/api/mcp/servers/mcp_1`;
  const service = fakeService({ "DELETE /mcp/servers/mcp_1": { data: null } });
  // The deletion is called directly and needs no component, but its messages are looked for on the
  // page.
  await openView(null);
  const connection: Connection = { name: "Warehouse", slug: "mcp_1", enabled: true, connected: true };
  await deleteMcpServer({ ...connection, delete_url: "https://elsewhere.example/mcp_1" }, appQueryClient);
  await expect.element(page.getByText("Failed to delete Warehouse. Please try again.")).toBeVisible();
  // An empty list shows that the foreign address was turned down before anything was sent, not
  // after a failed request.
  expect(service.requests).toEqual([]);
  // Differs from the first call in `delete_url` alone, so the address is what decides.
  await deleteMcpServer({ ...connection, delete_url: own }, appQueryClient);
  await expect.element(page.getByText("Warehouse deleted")).toBeVisible();
});

/**
 * Takes the details themselves, which are wrapped as a successful answer, or a function that makes
 * the response, for refusals.
 */
async function openDetails(details: Details | (() => Response)) {
  const answer = typeof details === "function" ? details : { data: details };
  fakeService({ "GET /mcp/servers/mcp_1/details": answer });
  await openView(<McpServerDetails mcpServer={warehouse} />);
}

test("technical details show the beginning of long instructions, and tools with what they promise", async () => {
  // Thirty lines are enough for the instructions to be cut off. The second tool has neither title
  // nor description, and one of its hints is null, to cover what a server may leave out.
  await openDetails({
    instructions: Array.from({ length: 30 }, (_, line) => `- Rule ${line}`).join("\n"),
    tools: [
      {
        name: "find_boxes",
        title: "Find boxes",
        description: "Looks for boxes.",
        annotations: { read_only_hint: true, destructive_hint: false },
      },
      { name: "drop_box", annotations: { read_only_hint: null, destructive_hint: true } },
    ],
  });
  await userEvent.click(page.getByRole("button", { name: "Show more" }));
  await expect.element(page.getByRole("button", { name: "Show less" })).toBeVisible();

  const find = page.getByRole("button", { name: "Find boxes" });
  // Anchored at both ends, so the description can't be there before the tool is opened. A hint
  // that is false adds no label.
  await expect.element(find).toHaveTextContent(/^Find boxesRead-only$/);
  await userEvent.click(find);
  // Once opened, the tool's technical name and its description follow within the same button.
  await expect.element(find).toHaveTextContent("find_boxesLooks for boxes.");
  const drop = page.getByRole("button", { name: "drop_box" });
  // Without a title the name stands in for it, and the null hint adds nothing. The button is
  // disabled, as there is no description to unfold.
  await expect.element(drop).toHaveTextContent(/^drop_boxDestructive$/);
  await expect.element(drop).toBeDisabled();
});

// Null and an empty list mean different things: the tools aren't known yet, or the server is known
// to have none.
test.each<[string, Details | (() => Response), string]>([
  ["weren't asked for", { tools: null }, "No tool list cached yet."],
  ["are none", { tools: [] }, "This server exposes no tools."],
  ["can't be read", () => refuse(500), "Couldn't load MCP server details."],
])("technical details say when tools %s", async (_, details, text) => {
  await openDetails(details);
  await expect.element(page.getByText(text)).toBeVisible();
  // The address comes from the server passed in as a prop, not from the details, so it has to be
  // visible even when loading them fails.
  await expect.element(page.getByText("https://warehouse.example/mcp")).toBeVisible();
});
