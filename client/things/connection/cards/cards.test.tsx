/*
 * Drives the connection cards and their parts in a real browser page, with the desktop host and
 * the service replaced by fakes. The fakes keep state that the tests change, such as a table of
 * servers or a list of connections, so a card shows its new state only if it reads again after a
 * change. The other tests render a single part and check how it deals with refusals, odd
 * addresses, missing rights and the theme.
 */
import "@/client/testing/desktop-host";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { setTheme } from "@/client/core/theme/theme";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { ClaudeCodeConnectorCard } from "@/client/things/connection/cards/claude-code/claude-code-connector-card";
import { removeCommand } from "@/client/things/connection/cards/claude-code/claude-code-setup";
import { useClaudeCodeMcpStatus } from "@/client/things/connection/cards/claude-code/use-claude-code-mcp-status";
import { IngressEmailConnectorCard } from "@/client/things/connection/cards/ingress-email/ingress-email-connector-card";
import { appMcpServerUrl } from "@/client/things/connection/integration-utils";
import { ConnectionButton } from "./connection-button";
import { ConnectionLogo } from "./connection-logo";
import { ConnectionStatusControl } from "./connection-status-control";
import { IntegrationStatusIcon } from "./integration-status-icon";
import { getSourceKindDisplay } from "./source-kind-display";

desktopHost.answer("get-access-token", () => "token");

/**
 * The card takes the status as a prop, so a component is needed to call the hook. This way the
 * real hook and the real card are tested together.
 */
function ClaudeCode() {
  return <ClaudeCodeConnectorCard claudeCode={useClaudeCodeMcpStatus()} />;
}

test("Korvel is added to Claude Code, and removed under the name that it has there", async () => {
  // A server that has our name but another address is there from the start. The card must not
  // count it as connected, or the first click would open the removal dialog.
  let servers: Record<string, { url: string }> = { korvel: { url: "https://elsewhere.example/mcp" } };
  desktopHost.answer("read-claude-config", () => servers);
  desktopHost.answer("install-claude-mcp", ({ mcpUrl }) => {
    // The host stores the server under a name other than the one it was asked for, so the card can
    // find it only by its address.
    servers = { ...servers, "my notes": { url: mcpUrl } };
    return { success: true };
  });
  desktopHost.answer("uninstall-claude-mcp", ({ mcpName }) => {
    // Looked up before the deletion, because afterwards the name is missing in either case. A
    // wrong name therefore fails visibly instead of passing for a removal.
    const isThere = mcpName in servers;
    delete servers[mcpName];
    return isThere ? { success: true } : { success: false, error: `No MCP server named "${mcpName}"` };
  });
  await openView(<ClaudeCode />);
  const card = page.getByRole("button", { name: "Claude Code" });
  await card.click();
  await expect.element(page.getByText(appMcpServerUrl)).toBeVisible();
  await page.getByRole("button", { name: "Install it for me" }).click();
  await expect.element(page.getByText("Korvel MCP server added to Claude Code!")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByLabelText("Connected")).toBeVisible();

  await card.click();
  // The name contains a space, so the command must quote it.
  await expect.element(page.getByText("claude mcp remove 'my notes'")).toBeVisible();
  await page.getByRole("button", { name: "Uninstall it for me" }).click();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await expect.element(page.getByLabelText("Connected")).not.toBeInTheDocument();
  // Only the entry with our address is gone. Had the card removed by its default name, the foreign
  // one would have been lost instead.
  expect(Object.keys(servers)).toEqual(["korvel"]);
});

test("what the host can't change, it explains", async () => {
  desktopHost.answer("read-claude-config", () => ({}));
  desktopHost.answer("install-claude-mcp", () => ({ success: false, error: "The file is damaged" }));
  await openView(<ClaudeCode />);
  await page.getByRole("button", { name: "Claude Code" }).click();
  const install = page.getByRole("button", { name: "Install it for me" });
  await install.click();
  await expect.element(page.getByText("The file is damaged")).toBeVisible();
  // After a failure the button must work again, so that the user can retry without reopening the
  // dialog.
  await expect.element(install).toBeEnabled();
});

test("a server's name is one word to the shell", () => {
  expect(removeCommand("korvel-dev")).toBe("claude mcp remove korvel-dev");
  // The quote, semicolon, spaces and tilde fail the plain-word pattern, so the name is wrapped in
  // single quotes. Its own quote becomes '\'', which ends the quoted part, adds a literal quote
  // and starts a new quoted part. The shell then joins it all into one argument and runs nothing
  // after the semicolon.
  expect(removeCommand("a'; rm -rf ~")).toBe(`claude mcp remove 'a'\\''; rm -rf ~'`);
});

test("the organization's address for mails is opened, shown and closed again", async () => {
  const LIST = "GET /integrations/org_connections";
  const email = {
    id: "email",
    name: "Email",
    data: { type: "ingress_email", ingress_email: "go@in.example" },
  };
  // The list starts empty and the first attempt to connect is refused. Later answers are put in
  // place as the test goes on.
  const service = fakeService({
    [LIST]: { data: [] },
    "POST /integrations/ingress-email/connect": () => refuse(500),
    "DELETE /integrations/org_connections/email": () => {
      // The deletion changes what the list answers next, so the card loses its mark only by asking
      // for the list again.
      service.answers[LIST] = { data: [] };
      return Response.json({});
    },
  });
  await openView(<IngressEmailConnectorCard />);
  const card = page.getByRole("button", { name: "Email" });
  // Until the list has loaded, the card can't know whether a click should connect or show the
  // address.
  await expect.element(card).toHaveAttribute("aria-busy", "false");
  await card.click();
  await expect.element(page.getByText("Failed to enable ingress email. Please try again.")).toBeVisible();

  service.answers["POST /integrations/ingress-email/connect"] = () => {
    service.answers[LIST] = { data: [email] };
    return Response.json({});
  };
  // The same click that failed before is the retry. Once connected, a further click opens the
  // dialog with the address.
  await card.click();
  await expect.element(page.getByLabelText("Connected")).toBeVisible();
  await card.click();
  await expect.element(page.getByText("go@in.example")).toBeVisible();
  await page.getByRole("button", { name: "Disconnect" }).click();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await expect.element(page.getByLabelText("Connected")).not.toBeInTheDocument();
});

test("connecting is followed also from another tab, and its address can be copied meanwhile", async () => {
  const onConnect = vi.fn();
  // The clipboard is made to refuse, since the failure is what the user must be told about.
  vi.spyOn(navigator.clipboard, "writeText").mockRejectedValue(new Error("Not allowed"));
  await openView(
    <ConnectionButton
      href="https://slack.example/connect"
      analyticsId="slack"
      onConnect={onConnect}
      isLoading
    >
      Connect
    </ConnectionButton>,
  );
  const link = page.getByRole("link", { name: "Connect" });
  await expect.element(link).toHaveAttribute("target", "_blank");
  // A middle click opens a link in a new tab and fires auxclick rather than click, so a handler
  // for click alone would miss it.
  link.element().dispatchEvent(new MouseEvent("auxclick", { button: 1, bubbles: true }));
  expect(onConnect).toHaveBeenCalledOnce();
  await page.getByRole("button", { name: "Copy link" }).click();
  await expect.element(page.getByText("Could not copy the link.")).toBeVisible();
});

test("an address that is none of the web's leads nowhere", async () => {
  await openView(
    <ConnectionButton href="file:///etc/passwd" analyticsId="slack">
      Connect
    </ConnectionButton>,
  );
  // The text stays visible, but without an href there is nothing to follow.
  await expect.element(page.getByText("Connect")).not.toHaveAttribute("href");
});

test("what only admins disconnect says so to everyone else, who keep the other entries", async () => {
  const props = { isConnected: true, analyticsId: "slack", onDisconnect: () => {} };
  const reason = "Only admins can manage organization connections";
  const { rerender } = await openView(
    <ConnectionStatusControl {...props} enabled={false} disabledReason={reason} />,
  );
  // The reason is exposed as the name of a note, so it can be found without hovering.
  await expect.element(page.getByRole("note", { name: reason })).toBeVisible();
  await rerender(<ConnectionStatusControl {...props} enabled />);
  await page.getByRole("button", { name: "Connected" }).click();
  await expect.element(page.getByRole("menuitem", { name: "Disconnect" })).toBeEnabled();
});

test("a logo of one colour is turned round in the dark, one with a dark form isn't", async () => {
  const { rerender } = await openView(<ConnectionLogo connection={{}} />);
  // A connection without a logo must not leave a broken image behind.
  expect(document.querySelector("img")).toBeNull();
  const logo_url = getLogoUrl();
  await rerender(<ConnectionLogo connection={{ logo_url }} />);
  expect(document.querySelector("img")?.className).toContain("dark:invert");
  setTheme("dark");
  // With a dark form given, the image itself is switched, and inverting it as well would spoil its
  // colours.
  await rerender(<ConnectionLogo connection={{ logo_url, logo_url_dark: "https://x.example/dark.svg" }} />);
  await expect.poll(() => document.querySelector("img")?.src).toBe("https://x.example/dark.svg");
  expect(document.querySelector("img")?.className).not.toContain("dark:invert");
  // The theme belongs to the page and would carry over into later tests.
  setTheme("light");
});

/**
 * Borrows the address of a logo that the app really uses, by reading the icon element's props
 * without rendering it. The result is undefined if that icon has no src.
 */
function getLogoUrl(): string | undefined {
  return (getSourceKindDisplay("github_pull_request").icon.props as { src?: string }).src;
}

// A proposal without any status counts as pending.
test.each([
  [undefined, "Pending"],
  [{ status: "rejected" }, "Rejected"],
])("a proposal that is %o reads as %s", async (status, name) => {
  await openView(<IntegrationStatusIcon status={status} />);
  await expect.element(page.getByRole("img", { name })).toBeVisible();
});
