/*
 * Draws the rows of an account menu: one for each session handed in, then an item for adding
 * another. The list works out what a row needs and passes it down as plain props, so that a row
 * knows neither its place nor its neighbours. Clicks travel back up through the callbacks; nothing
 * here holds state or performs a switch itself.
 */
import type { SessionAccount } from "@/client/core/accounts/session-account";
import type { ShortcutId } from "@/client/core/shortcuts/bindings";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { Icon } from "@/client/kit/icons/icon";
import { ShortcutHint } from "@/client/kit/keys/shortcut-hint";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { OrganizationAvatar } from "./organization-avatar";

/** The first accounts of a client can be reached by keyboard. */
export const WORKSPACE_SHORTCUTS: readonly ShortcutId[] = [
  "workspace1",
  "workspace2",
  "workspace3",
  "workspace4",
];

interface WorkspaceSwitcherListProps {
  readonly sessions: readonly SessionAccount[];
  /** What the shortcuts count, where not all accounts are listed. */
  readonly allSessions?: readonly SessionAccount[];
  /**
   * Gets the very object from sessions, and is not called for the active account.
   */
  readonly onSwitch: (session: SessionAccount) => void;
  readonly onAddWorkspace: () => void;
}

/** The accounts of this client as rows of a menu, and the way to one more. */
export function WorkspaceSwitcherList({
  sessions,
  allSessions = sessions,
  onSwitch,
  onAddWorkspace,
}: WorkspaceSwitcherListProps) {
  // A shortcut follows the place in allSessions, not in the rows shown. If only the third account
  // is listed, its row still reads index 2 and gets workspace3. The lookup is by object identity,
  // so both lists must share their session objects: a copy gives index -1, which reads undefined,
  // as does a fifth account.
  return (
    <>
      {sessions.map((session) => (
        <WorkspaceSessionRow
          key={session.userId}
          session={session}
          shortcutName={WORKSPACE_SHORTCUTS[allSessions.indexOf(session)]}
          onSelect={session.active ? undefined : () => onSwitch(session)}
        />
      ))}
      <AddWorkspaceItem onSelect={onAddWorkspace} />
    </>
  );
}

interface WorkspaceSessionRowProps {
  readonly session: SessionAccount;
  /**
   * Undefined leaves the row without a hint; it can be chosen all the same.
   */
  readonly shortcutName: ShortcutId | undefined;
  readonly onSelect: (() => void) | undefined;
}

function WorkspaceSessionRow({ session, shortcutName, onSelect }: WorkspaceSessionRowProps) {
  const { organizationName, organizationIconUrl, email, active } = session;
  const binding = shortcutName && getShortcutBinding(shortcutName);
  return (
    <DropdownMenuItem
      className={active ? "bg-accent" : undefined}
      aria-current={active || undefined}
      analyticsId="org-switcher-switch-account"
      analyticsCategory="sidebar"
      onClick={onSelect}
    >
      <OrganizationAvatar url={organizationIconUrl} name={organizationName} active={active} />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{organizationName}</span>
        <span className="block truncate text-muted-foreground text-xs">{email}</span>
      </span>
      {binding && <ShortcutHint binding={binding} />}
    </DropdownMenuItem>
  );
}

interface AddWorkspaceItemProps {
  readonly onSelect: () => void;
  /** Stands among plain rows, not among pictures. */
  readonly compact?: boolean;
}

/** Signs in to one more account. */
export function AddWorkspaceItem({ onSelect, compact = false }: AddWorkspaceItemProps) {
  // The boxed icon stands where account rows have their avatar.
  return (
    <DropdownMenuItem analyticsId="org-switcher-add-account" analyticsCategory="sidebar" onClick={onSelect}>
      {compact ? (
        <Icon name="IconPlusLarge" />
      ) : (
        <span className="flex size-8 items-center justify-center rounded-md bg-accent text-icon-stroke">
          <Icon name="IconPlusLarge" />
        </span>
      )}
      Add workspace
    </DropdownMenuItem>
  );
}
