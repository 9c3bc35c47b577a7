/*
 * Holds the search field of the settings and the list of what it finds. Each change of the text
 * goes to the parent as well and forgets the chosen row; the results are then worked out during
 * render by a module that loads late. Focus stays in the field all the while: the arrows only move
 * activeId, and aria-activedescendant tells screen readers which row that is. Enter and a click
 * both go through useOpenResult.
 */
import { useLocation, useNavigate } from "@tanstack/react-router";
import { type KeyboardEvent, useId, useRef, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { GrowingRows } from "@/client/kit/lists/growing-rows";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { SidebarContent, SidebarGroup, SidebarHeader } from "@/client/kit/sidebar/sidebar-layout";
import { sidebarMenuButtonVariants } from "@/client/kit/sidebar/sidebar-row-styles";
import { replaySettingsTarget } from "@/client/things/setting/layout/settings-target";
import type { SettingsVisibilityContext } from "@/client/things/setting/search-entries/setting-rules";
import type { SettingsSection } from "../settings-sections";
import type { SettingsSearchResult } from "./search-settings";

/** The words of all settings are more than the window needs at its start. */
const search = lateModule(() => import("./search-settings"));

/**
 * Browsers report this code for a keydown that an input method handles, in some cases when
 * isComposing is already false.
 */
const IME_KEY_CODE = 229;
const ROWS_IN_SIGHT = 24;
const ROW = sidebarMenuButtonVariants();

interface SettingsSearchBoxProps {
  readonly onQueryChange: (query: string) => void;
  readonly context: SettingsVisibilityContext;
  readonly sections: readonly SettingsSection[];
}

/** Finds pages and single settings. While there are words in it, its results take the place of the navigation. */
export function SettingsSearchBox({ onQueryChange, context, sections }: SettingsSearchBoxProps) {
  const [query, setQuery] = useState("");
  const input = useRef<HTMLInputElement>(null);
  const listId = useId();
  const [activeId, setActiveId] = useState("");
  const open = useOpenResult();
  // Spaces alone don't count as a search, though they still show the clear button.
  const isActive = query.trim() !== "";

  // The one way to change the text, so that field, parent and choice can't get out of step. An
  // empty activeId means the first result.
  const change = (text: string) => {
    setQuery(text);
    onQueryChange(text);
    setActiveId("");
  };
  // The clear button goes away along with the text, so focus has to be put back into the field.
  const clear = () => {
    change("");
    input.current?.focus();
  };
  // The prefix from useId keeps these ids apart from the settings' own anchors in the same
  // document.
  const optionId = (result: SettingsSearchResult) => `${listId}-${result.id}`;

  const module = useLateModule(search);
  // Undefined until the module has loaded, which is different from an empty list: nothing is drawn
  // yet, rather than "No settings found".
  const results = isActive ? module?.searchSettings({ query, context, sections }) : [];
  // Falls back to the first result when nothing was chosen or the chosen one is no longer found.
  // Undefined only if there are no results.
  const active = results?.find(({ id }) => id === activeId) ?? results?.[0];
  const press = (event: KeyboardEvent) => {
    // Enter and the arrows belong to the input method while it composes; acting on them would open
    // a result in the middle of a word.
    if (event.nativeEvent.isComposing || event.keyCode === IME_KEY_CODE) return;
    // With text in the field Escape is used up here and doesn't reach handlers further out. With
    // an empty field it passes through to them.
    if (event.key === "Escape" && query !== "") {
      event.preventDefault();
      event.stopPropagation();
      clear();
    }
    if (!results || !active) return;
    if (event.key === "ArrowDown" || event.key === "ArrowUp") {
      event.preventDefault();
      // One step past either end, which the next line brings back. With 5 results, up from the
      // first gives -1, and -1 % 5 stays -1, which at() reads as the last; down from the last
      // gives 5, and 5 % 5 is 0, the first.
      const place = results.indexOf(active) + (event.key === "ArrowDown" ? 1 : -1);
      const next = results.at(place % results.length) ?? active;
      setActiveId(next.id);
      // Focus never moves to the row, so the browser wouldn't scroll to it by itself.
      document.getElementById(optionId(next))?.scrollIntoView({ block: "nearest" });
    } else if (event.key === "Enter") {
      event.preventDefault();
      open(active);
    }
  };
  return (
    <>
      <SidebarHeader className="pt-0">
        <div className="flex h-8 items-center gap-2 rounded-md border border-border bg-background px-2 focus-within:border-foreground">
          <Icon name="IconMagnifyingGlass" size={14} className="shrink-0 text-icon-stroke" />
          <Input
            ref={input}
            variant="unstyled"
            value={query}
            onChange={(event) => change(event.target.value)}
            onKeyDown={press}
            placeholder="Search settings"
            aria-label="Search settings"
            role="combobox"
            aria-autocomplete="list"
            aria-expanded={active !== undefined}
            aria-controls={active && listId}
            aria-activedescendant={active && optionId(active)}
            autoComplete="off"
            analyticsId="settings-search-input"
            analyticsCategory="settings"
            className="min-w-0 flex-1 px-0 text-sm"
          />
          {query !== "" && (
            <Button
              variant="ghost"
              size="iconXsRounded"
              aria-label="Clear settings search"
              analyticsId="settings-search-clear"
              analyticsCategory="settings"
              onClick={clear}
              className="size-5"
            >
              <Icon name="IconCrossSmall" size={14} />
            </Button>
          )}
        </div>
      </SidebarHeader>
      {isActive && results && (
        <SidebarContent className="gap-0">
          <SidebarGroup>
            {active ? (
              <div role="listbox" id={listId} aria-label="Settings results" className="flex flex-col gap-0.5">
                <GrowingRows
                  rows={results}
                  search={query}
                  step={Math.max(ROWS_IN_SIGHT, results.indexOf(active) + 1)}
                >
                  {(result, place) => (
                    // By its place, since the next letter needs the same row with another text.
                    <button
                      type="button"
                      key={place}
                      id={optionId(result)}
                      role="option"
                      tabIndex={-1}
                      aria-selected={result === active}
                      data-active={result === active}
                      onPointerMove={() => setActiveId(result.id)}
                      onClick={() => open(result)}
                      className={ROW}
                    >
                      <ResultText result={result} />
                    </button>
                  )}
                </GrowingRows>
              </div>
            ) : (
              <p role="status" className="px-2 py-1.5 text-muted-foreground text-sm">
                No settings found
              </p>
            )}
          </SidebarGroup>
        </SidebarContent>
      )}
    </>
  );
}

/**
 * Only a setting has a hash, so only settings show their page in front, as in "Network›Outbound IP
 * addresses". A page shows just its label.
 */
function ResultText({ result: { hash, label, pageLabel } }: { readonly result: SettingsSearchResult }) {
  return (
    <span className="truncate">
      {hash && (
        <>
          {pageLabel}
          <span aria-hidden className="px-1 text-muted-foreground">
            ›
          </span>
        </>
      )}
      {label}
    </span>
  );
}

/** Leads to a page or to a setting on it. One that the address names already shows itself once more. */
function useOpenResult() {
  const navigate = useNavigate();
  const location = useLocation();
  const { isMobile, setIsOpenOnMobile } = useSidebar();
  return ({ to, hash = "" }: SettingsSearchResult) => {
    // An element only if the address already names this very setting and it is on the page. Pages
    // have no hash, so they always navigate.
    const target =
      hash !== "" && location.pathname === to && location.hash === hash && document.getElementById(hash);
    // Navigating to the same address again would only add to the history, so the setting is
    // replayed in place.
    if (target) replaySettingsTarget(target);
    else navigate({ to, hash, replace: isMobile }).catch(showErrorToast);
    // On mobile the open sidebar would cover the page that was just chosen.
    if (isMobile) setIsOpenOnMobile(false);
  };
}
