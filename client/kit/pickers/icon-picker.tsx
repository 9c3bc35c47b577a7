/*
 * Draws one button per icon name and reports the name that is clicked. The choice is the caller's
 * `value` or, while that is undefined, the component's own state. Focus is remembered apart from
 * the choice, so the arrow keys move through the grid without choosing. The key handler and the
 * opening scroll read the rendered buttons, so they rely on their order and on `aria-pressed`.
 */
import { type KeyboardEvent, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { type IconName, iconNameLabel } from "@/client/kit/icons/registry";
import { offeredIcons } from "./offered-icons";

/**
 * Must equal the column count of the `grid-cols-8` class below, or the up and down keys land in
 * another column.
 */
const COLUMNS = 8;

/** How far each key goes through the grid. */
const STEPS: Partial<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowRight: 1,
  ArrowUp: -COLUMNS,
  ArrowDown: COLUMNS,
  Home: -Infinity,
  End: Infinity,
};

export interface IconPickerProps {
  /**
   * Null is a caller's choice of nothing; undefined leaves the choice to the component.
   */
  value?: IconName | null | undefined;
  defaultValue?: IconName | null | undefined;
  onValueChange?: ((name: IconName) => void) | undefined;
  icons?: readonly IconName[] | undefined;
  filled?: boolean | undefined;
  className?: string | undefined;
  iconClassName?: string | undefined;
  itemClassName?: string | undefined;
}

/** A scrolling grid of icons to choose one from. Tab enters it at the chosen icon, the arrow keys walk through it. */
export function IconPicker({
  value,
  defaultValue = null,
  onValueChange,
  icons = offeredIcons,
  filled = false,
  className,
  iconClassName,
  itemClassName,
}: IconPickerProps) {
  const [ownValue, setOwnValue] = useState(defaultValue);
  const [visited, setVisited] = useState<IconName>();
  const chosen = value === undefined ? ownValue : value;
  // The icon focused last goes before the chosen one. Names missing from `icons` are passed over,
  // as otherwise no button would have tab index 0.
  const tabStop = [visited, chosen].find((name) => name && icons.includes(name)) ?? icons[0];

  const choose = (name: IconName) => {
    setOwnValue(name);
    onValueChange?.(name);
  };

  return (
    // biome-ignore lint/a11y/useSemanticElements: a field set would bring a form's look and meaning.
    <div
      role="group"
      aria-label="Icons"
      data-slot="icon-picker"
      ref={showChosen}
      onKeyDown={walkThroughGrid}
      className={cn(
        "relative max-h-72 overflow-y-auto overscroll-contain [scrollbar-gutter:stable] [scrollbar-width:thin]",
        className,
      )}
    >
      <div className="grid grid-cols-8 justify-items-center gap-y-px p-2 pt-1">
        {icons.map((name) => (
          <Button
            key={name}
            type="button"
            variant="ghost"
            size="iconSm"
            analyticsId={null}
            aria-label={iconNameLabel(name)}
            aria-pressed={name === chosen}
            tabIndex={name === tabStop ? 0 : -1}
            onFocus={() => setVisited(name)}
            onClick={() => choose(name)}
            className={cn(
              "text-icon-stroke",
              name === chosen && "bg-accent-strong text-foreground",
              itemClassName,
            )}
          >
            <Icon name={name} filled={filled} className={iconClassName} />
          </Button>
        ))}
      </div>
    </div>
  );
}

/** The grid opens where the chosen icon is, and leaves what lies around it in its place. */
function showChosen(frame: HTMLElement | null): void {
  // The frame is `relative`, so `offsetTop` counts from it: a 32 px button at 400 in a 288 px
  // frame gives 400 - (288 - 32) / 2 = 272, which centres it.
  const chosen = frame?.querySelector<HTMLElement>("[aria-pressed=true]");
  if (frame && chosen) frame.scrollTop = chosen.offsetTop - (frame.clientHeight - chosen.offsetHeight) / 2;
}

function walkThroughGrid(event: KeyboardEvent<HTMLElement>): void {
  const step = STEPS[event.key];
  if (step === undefined || event.altKey || event.ctrlKey || event.metaKey) return;
  event.preventDefault();
  const buttons = [...event.currentTarget.querySelectorAll<HTMLElement>("button")];
  const from = buttons.indexOf(event.target as HTMLElement);
  // From button 10 ArrowDown goes to 18. From 3 ArrowUp gives -5, where no button is, so the focus
  // stays.
  const to = Number.isFinite(step) ? from + step : step < 0 ? 0 : buttons.length - 1;
  buttons[to]?.focus();
}
