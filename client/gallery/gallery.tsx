/*
 * Loads the sections once after mounting, lists them in a sidebar and renders the chosen one
 * beside it. The choice isn't kept in React state: a click on a link changes the hash of the
 * address, the browser reports that, and the next render looks the section up by it. A reload or
 * the back button therefore leads to the right section without further code.
 */
import { useEffect, useState, useSyncExternalStore } from "react";
import { initTheme, setTheme, useTheme } from "@/client/core/theme/theme";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { type ListedSection, loadSections } from "./sections";

/** Every control of the kit in its states, for those who build with it. */
export function Gallery() {
  const [sections, setSections] = useState<ListedSection[]>([]);
  const hash = useSyncExternalStore(subscribeToHash, () => location.hash);
  // Without a hash, or with one that fits no section, the first section is shown. Until the list
  // has loaded this is undefined, and the main area stays empty.
  const current = sections.find((section) => `#${section.id}` === hash) ?? sections[0];

  useEffect(() => {
    void loadSections().then(setSections);
  }, []);

  return (
    <div className="flex h-dvh">
      <nav
        aria-label="Sections"
        className="flex w-56 shrink-0 flex-col gap-px overflow-y-auto p-2 max-sm:w-36"
      >
        <div className="mb-1 flex h-9 items-center justify-between pl-2 font-medium">
          Gallery
          <ThemeSwitch />
        </div>
        {sections.map((section) => (
          <a
            key={section.id}
            href={`#${section.id}`}
            aria-current={section === current ? "page" : undefined}
            className={cn(
              "flex min-h-7 shrink-0 items-center rounded-md px-2 py-1 text-secondary-foreground text-sm hover:bg-accent",
              section === current && "bg-accent-strong font-medium text-foreground",
            )}
          >
            {section.title}
          </a>
        ))}
      </nav>
      <main className="my-2 mr-2 min-w-0 flex-1 overflow-y-auto rounded-lg bg-background px-8 shadow-raised max-sm:px-4">
        {current && (
          <>
            <h1 className="pt-7 pb-1 font-semibold text-lg">{current.title}</h1>
            <current.view key={current.id} />
          </>
        )}
      </main>
    </div>
  );
}

function ThemeSwitch() {
  const theme = useTheme().value;
  // The arrow function hands on what initTheme returns, so a function from there would run as the
  // effect's cleanup.
  useEffect(() => initTheme(), []);

  return (
    <Button
      variant="icon"
      size="iconXs"
      aria-label={theme === "dark" ? "Use the light theme" : "Use the dark theme"}
      onClick={() => setTheme(theme === "dark" ? "light" : "dark")}
    >
      <Icon name={theme === "dark" ? "IconSun" : "IconMoon"} />
    </Button>
  );
}

/**
 * Stands outside the component to stay the same function between renders; useSyncExternalStore
 * would subscribe anew whenever it got another one.
 */
function subscribeToHash(notify: () => void): () => void {
  addEventListener("hashchange", notify);
  return () => removeEventListener("hashchange", notify);
}
