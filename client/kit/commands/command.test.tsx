/*
 * Drives the command list in a browser by typing, arrow keys and Enter, and checks both what is
 * seen and what assistive technology is told. One test lets the list filter its own rows, another
 * hands it rows from outside and follows the highlight as they change, and the last opens it as a
 * dialog. Results that settle after a render are polled or awaited.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandLoading,
} from "./command";
import { CommandDialog } from "./command-dialog";
import { useHighlightedRow } from "./use-highlighted-row";

test("people find an entry by typing and pick it with Enter", async () => {
  const pick = vi.fn();
  const screen = await render(
    <Command>
      <CommandInput placeholder="Where to?" />
      <CommandList>
        <CommandEmpty>No results found.</CommandEmpty>
        <CommandGroup heading="Places">
          {["Home", "Library", "Settings"].map((name) => (
            <CommandItem key={name} value={name} keywords={[`${name} page`]} onSelect={pick}>
              {name}
            </CommandItem>
          ))}
        </CommandGroup>
      </CommandList>
    </Command>,
  );
  await userEvent.fill(screen.getByPlaceholder("Where to?"), "set");
  await expect.poll(() => screen.getByRole("option").all().length).toBe(1);
  await userEvent.keyboard("{Enter}");
  expect(pick).toHaveBeenCalledExactlyOnceWith("Settings");

  // After the pause the sentence stands twice in the page, in the list and in the status element,
  // so the locator takes the first. The status check has to wait out that 500 ms pause. The group
  // heading stays in the document but hidden, hence the check for visibility and not for presence.
  await userEvent.fill(screen.getByPlaceholder("Where to?"), "zzz");
  await expect.element(screen.getByText("No results found.").first()).toBeVisible();
  await expect.element(screen.getByRole("status")).toHaveTextContent("No results found.");
  await expect.element(screen.getByText("Places")).not.toBeVisible();
});

/** A list whose rows somebody else searches. */
function Places({ names }: { names: readonly string[] | undefined }) {
  // With filtering off, the rows show as given, and the hook supplies the controlled highlight.
  // Undefined names mean the search is still running; an empty array means it found nothing.
  return (
    <Command shouldFilter={false} {...useHighlightedRow(names ?? [])}>
      <CommandInput placeholder="Where to?" />
      <CommandList>
        <CommandEmpty>No results found.</CommandEmpty>
        {!names && <CommandLoading>Fetching places…</CommandLoading>}
        {names?.map((name) => (
          <CommandItem key={name} value={name}>
            {name}
          </CommandItem>
        ))}
      </CommandList>
    </Command>
  );
}

test("people who hear a list are told the row that Enter would pick, and of no empty list while it is searched", async () => {
  const screen = await render(<Places names={undefined} />);
  const field = screen.getByRole("combobox").element();
  // Follows the field's reference to the highlighted row, as a screen reader does. Without a
  // reference the lookup finds no element and the result is undefined.
  const spoken = () =>
    document.getElementById(field.getAttribute("aria-activedescendant") ?? "")?.textContent;
  await expect.element(screen.getByText("Fetching places…")).toBeVisible();
  await expect.element(screen.getByText("No results found.")).not.toBeInTheDocument();

  await screen.rerender(<Places names={["Home", "Library"]} />);
  await expect.poll(spoken).toBe("Home");
  await userEvent.type(field, "{ArrowDown}");
  await expect.poll(spoken).toBe("Library");
  // "Library" is still the remembered choice but is no longer among the values, so the highlight
  // falls to the first new row, "Settings".
  await screen.rerender(<Places names={["Settings", "Apps"]} />);
  await expect.poll(spoken).toBe("Settings");

  await screen.rerender(<Places names={[]} />);
  await expect.poll(spoken).toBeUndefined();
  await expect.element(screen.getByRole("status")).toHaveTextContent("No results found.");
});

test("a command dialog names itself and waits for typing", async () => {
  const screen = await render(
    <CommandDialog open>
      <CommandInput placeholder="Where to?" />
    </CommandDialog>,
  );
  await expect.element(screen.getByRole("dialog", { name: "Command Palette" })).toBeVisible();
  await expect.element(screen.getByPlaceholder("Where to?")).toHaveFocus();
});
