import { type ComponentProps, type ReactNode, useLayoutEffect, useRef } from "react";
import { IconTile } from "@/client/kit/basics/icon-tile";
import type { IconName } from "@/client/kit/icons/registry";

interface GrantRowProps {
  readonly icon?: IconName;
  /** Groups stand on a round tile, as people do, everything else on a square one. */
  readonly round?: boolean;
  /** In place of the icon. */
  readonly face?: ReactNode;
  readonly name: string;
  readonly detail?: ReactNode;
  /** What can be done with the row, at its end. */
  readonly children?: ReactNode;
}

/** One grantee: a face, a name over a second line, and a control. Draws an `li`. */
export function GrantRow({ icon, round, face, name, detail, children }: GrantRowProps) {
  return (
    <GrantRowFrame name={name} control={children}>
      {face ?? <IconTile icon={icon} round={round} />}
      <GrantRowText name={name} detail={detail} />
    </GrantRowFrame>
  );
}

/** Rows of grantees. When the row in use goes, the next one has the focus. Draws a `ul`. */
export function GrantRowList(props: ComponentProps<"ul">) {
  const list = useRef<HTMLUListElement>(null);
  const used = useRef({ index: 0, count: 0 });

  useLayoutEffect(() => {
    const rows = list.current?.children ?? [];
    const isShorter = rows.length < used.current.count;
    used.current.count = rows.length;
    if (!isShorter || document.activeElement !== document.body) return;
    const next = rows[Math.min(used.current.index, rows.length - 1)];
    [...(next?.querySelectorAll<HTMLElement>("a, button") ?? [])].at(-1)?.focus();
  });

  return (
    <ul
      {...props}
      ref={list}
      onFocus={({ target }) => {
        const index = [...(list.current?.children ?? [])].findIndex((row) => row.contains(target));
        // Menus of the rows stand elsewhere in the page.
        if (index >= 0) used.current.index = index;
      }}
    />
  );
}

interface GrantRowFrameProps {
  /** Heard before the row's controls, which only say "Editor". */
  readonly name: string;
  readonly control: ReactNode;
  readonly children: ReactNode;
}

export function GrantRowFrame({ name, control, children }: GrantRowFrameProps) {
  return (
    <li>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for the fields of a form. */}
      <div role="group" aria-label={name} className="flex min-h-11 min-w-0 items-center gap-3">
        {children}
        {control}
      </div>
    </li>
  );
}

interface GrantRowTextProps {
  readonly name: ReactNode;
  readonly detail?: ReactNode;
}

export function GrantRowText({ name, detail }: GrantRowTextProps) {
  return (
    <span className="flex min-w-0 flex-1 flex-col items-start">
      <span className="max-w-full truncate font-medium text-sm">{name}</span>
      {detail && <span className="max-w-full truncate text-secondary-foreground text-xs">{detail}</span>}
    </span>
  );
}
