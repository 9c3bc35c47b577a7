import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Command, CommandEmpty, CommandGroup, CommandInput, CommandItem, CommandList } from "./command";
import { CommandDialog } from "./command-dialog";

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

  await userEvent.fill(screen.getByPlaceholder("Where to?"), "zzz");
  await expect.element(screen.getByText("No results found.").first()).toBeVisible();
  await expect.element(screen.getByRole("status")).toHaveTextContent("No results found.");
  await expect.element(screen.getByText("Places")).not.toBeVisible();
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
