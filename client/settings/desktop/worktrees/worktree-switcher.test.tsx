/*
 * Tests the worktree switcher in a real browser, inside the palette it needs for its search text
 * and highlighted row. Supervisors made of plain functions stand in for the real one, and the
 * tests check what the rows say, which calls arrive and what a new tab is given.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { Command, CommandInput, CommandList } from "@/client/kit/commands/command";
import { openView } from "@/client/testing/open-view";
import type { DevWorktree, WorktreeSupervisor } from "./worktree-supervisor";
import { WorktreeSwitcher } from "./worktree-switcher";

/**
 * The default address differs from the page's origin, so a worktree counts as this tab's only if a
 * test passes location.origin.
 */
const worktree = (id: string, running: boolean, address = `http://${id}.example`): DevWorktree => ({
  id,
  label: id,
  path: `/home/ana/${id}`,
  running,
  address,
});

/**
 * What a test passes is spread last and replaces the defaults. The palette's own filter is off
 * because the switcher filters its rows itself.
 */
async function open(supervisor: Partial<WorktreeSupervisor>) {
  const closeMenu = vi.fn();
  const calls = {
    list: async () => [
      worktree("calendar", false),
      worktree("main", true, location.origin),
      worktree("search", true),
    ],
    stop: vi.fn(async () => []),
    open: vi.fn(async () => ""),
    ...supervisor,
  };
  await openView(
    <Command shouldFilter={false} className="h-80">
      <CommandInput autoFocus />
      <CommandList>
        <WorktreeSwitcher closeMenu={closeMenu} supervisor={calls} />
      </CommandList>
    </Command>,
  );
  return { closeMenu, ...calls };
}

const item = (name: RegExp) => page.getByRole("option", { name });

test("the highlighted worktree is stopped by keys, but not while these delete what is typed", async () => {
  // Shared by stop and list, so the list that is read again after a stop shows the worktree as
  // stopped.
  const running = new Set(["main", "search"]);
  const stop = vi.fn(async (id: string) => {
    running.delete(id);
    return [
      { url: "http://127.0.0.1:5001", reason: "it has unsaved changes" },
      { url: "http://127.0.0.1:5002", reason: "somebody else started it" },
    ];
  });
  const list = async () =>
    ["calendar", "main", "search"].map((id) => worktree(id, running.has(id), `http://${id}.example`));
  await open({ list, stop });
  await expect.element(item(/main/)).toHaveTextContent(/Running.*Stop/);
  const texts = page
    .getByRole("option")
    .elements()
    .map(({ textContent }) => textContent);
  // The supervisor lists calendar first, but running worktrees move ahead of it. Only main, the
  // highlighted row, offers the keys.
  expect(texts).toEqual([expect.stringMatching(/^mainRunningStop/), "searchRunning", "calendarStopped"]);

  await userEvent.fill(page.getByRole("combobox"), "sea");
  await expect.element(item(/main/)).not.toBeInTheDocument();
  // This row runs, yet it has no "Stop" at its end, since the search holds text.
  await expect.element(item(/search/)).toHaveTextContent(/^searchRunning$/);
  // Here the keys empty the field, which brings main back; the check below shows that nothing was
  // stopped.
  await userEvent.keyboard("{Control>}{Backspace}{/Control}");
  await expect.element(item(/main/)).toBeVisible();
  // Moves the highlight to the first row, so that the next press is aimed at main.
  await userEvent.keyboard("{Home}");
  await expect.element(item(/main/)).toHaveTextContent(/Stop/);
  expect(stop).not.toHaveBeenCalled();

  // The same keys with an empty field now stop the highlighted worktree.
  await userEvent.keyboard("{Control>}{Backspace}{/Control}");
  await expect.element(page.getByText(/^Left .*5001.* running: it has unsaved changes\.$/)).toBeVisible();
  await expect.element(page.getByText(/^Left .*5002.* running: somebody else/)).toBeInTheDocument();
  await expect.element(item(/main/)).toHaveTextContent(/^mainStopped$/);
  expect(stop.mock.calls).toEqual([["main"]]);
});

test("another worktree opens in a new tab, which shows its name as text until it is there", async () => {
  const tab = {
    document: document.implementation.createHTMLDocument(),
    location: { replace: vi.fn() },
    close: vi.fn(),
  };
  vi.spyOn(window, "open").mockReturnValue(tab as never);
  // Markup as a name: if it were parsed, the tab's document would hold an img element.
  const label = "<img src=x>";
  // Takes the promise's resolve function, so the test can look at the starting page before the
  // address arrives.
  let start = (_address: string) => {};
  const { closeMenu } = await open({
    list: async () => [worktree("main", true, location.origin), { ...worktree("other", false), label }],
    open: () =>
      new Promise((resolve) => {
        start = resolve;
      }),
  });
  // Choosing this tab's own worktree closes the menu and opens nothing.
  await item(/This tab/).click();
  expect(closeMenu).toHaveBeenCalledOnce();
  expect(window.open).not.toHaveBeenCalled();

  await item(/Stopped/).click();
  expect(tab.document.title).toBe(`Starting ${label}…`);
  expect(tab.document.querySelector("p")?.textContent).toBe(`Starting ${label}…`);
  expect(tab.document.querySelector("img")).toBeNull();
  start("http://other.example");
  await expect.poll(() => tab.location.replace.mock.calls).toEqual([["http://other.example"]]);
});

test("without a supervisor the page says how to start one", async () => {
  await open({ list: () => Promise.reject(new Error("refused")) });
  const hint = page.getByText(/The worktree supervisor isn't running\. Run .*\./);
  await expect.element(hint).toBeVisible();
  // The one option left is the hint itself, which is a disabled item.
  expect(page.getByRole("option").elements()).toHaveLength(1);
});
