/*
 * Supplies the contents shared by the help menu and the help submenu: links, actions and, at the
 * end, the latest news. What appears depends on the surroundings. Support needs a feedback dialog
 * in the window, the download needs a browser on a Mac or Windows, and the settings entry is left
 * to the caller. The viewing date is merely passed through to the changelog preview.
 */
import { type ReactElement, use } from "react";
import { chatHelpActionConfigs } from "@/client/chat/store/chat-help";
import { isDesktopApp, isMacUserAgent, isWindowsUserAgent } from "@/client/core/device/device";
import { COMMUNITY_URL, DOCUMENTATION_URL, STATUS_PAGE_URL } from "@/client/core/links/support-addresses";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useDesktopAppDownload, useSuppressDesktopAppOffers } from "@/client/core/ui/desktop-offers";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { AppLink } from "@/client/kit/basics/app-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { KeyboardShortcut } from "@/client/kit/keys/keyboard-shortcut";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { useShortcutsHelp } from "@/client/shell/shortcuts-help/shortcuts-help-provider";
import { ChangelogPreview } from "./changelog-preview";

/** The menu gives the focus back when it closes; a dialog that opens before that would lose it. */
const HELP_DIALOG_OPEN_DELAY_MS = 50;

interface HelpMenuItemsProps {
  /**
   * The date from before this opening. With the one just stored, the news would lose its marks as
   * soon as the menu opened.
   */
  readonly previewLastViewedDate: string | null;
  /**
   * The submenu turns it off, since the menu around it already leads to the settings.
   */
  readonly showSettings?: boolean;
}

/** Where people find help, and what is new. */
export function HelpMenuItems({ previewLastViewedDate, showSettings = true }: HelpMenuItemsProps) {
  const shortcutsHelp = useShortcutsHelp();
  // Null in a window without the dialog, and Contact support is then left out.
  const feedback = use(FeedbackDialogContext);
  const { download } = useDesktopAppDownload();
  const hidesDownload = useSuppressDesktopAppOffers();
  // All three must hold: a Mac browser with offers allowed gets the entry, while a Linux browser
  // or the desktop client itself doesn't.
  const canDownload = !isDesktopApp() && !hidesDownload && (isMacUserAgent() || isWindowsUserAgent());

  // The timer isn't cleared when these items unmount. It has to outlive them, because the click
  // that starts it also closes the menu.
  const contactSupport = () =>
    setTimeout(
      () => feedback?.openFeedbackDialog(chatHelpActionConfigs.support.dialog),
      HELP_DIALOG_OPEN_DELAY_MS,
    );

  // The shortcuts entry asks for its binding without a handler, to show the keys. The handler
  // belongs to KeyboardShortcutsDialog, so the key doesn't depend on this menu being open.
  return (
    <>
      <HelpLink id="docs">
        <ExternalLink unstyled href={DOCUMENTATION_URL}>
          <Icon name="IconBook" />
          Docs
        </ExternalLink>
      </HelpLink>
      <DropdownMenuItem
        analyticsId="sidebar-help-keyboard-shortcuts"
        analyticsCategory="sidebar"
        keyboardBinding={getShortcutBinding("shortcutsHelp")}
        onClick={shortcutsHelp.open}
      >
        <Icon name="IconShortcut" />
        Keyboard shortcuts
      </DropdownMenuItem>
      {feedback && (
        <DropdownMenuItem
          analyticsId="sidebar-help-support"
          analyticsCategory="sidebar"
          onClick={contactSupport}
        >
          <Icon name="IconCircleQuestionmark" />
          Contact support
        </DropdownMenuItem>
      )}
      <HelpLink id="status">
        <ExternalLink unstyled href={STATUS_PAGE_URL}>
          <Icon name="IconCircleCheck" />
          Korvel status
        </ExternalLink>
      </HelpLink>
      {canDownload && (
        <DropdownMenuItem
          analyticsId="sidebar-help-download-app"
          analyticsCategory="sidebar"
          onClick={download}
        >
          <Icon name="IconArrowInbox" />
          Download desktop app
        </DropdownMenuItem>
      )}
      {showSettings && (
        <HelpLink id="settings">
          <AppLink unstyled to="/settings/account/profile">
            <Icon name="IconSettingsGear2" />
            Settings
            <KeyboardShortcut variant="subtle" className="ms-auto" binding={getShortcutBinding("settings")} />
          </AppLink>
        </HelpLink>
      )}
      <HelpLink id="community">
        <ExternalLink unstyled href={COMMUNITY_URL}>
          <Icon name="IconSlack" />
          Slack community
        </ExternalLink>
      </HelpLink>
      <DropdownMenuSeparator />
      <ChangelogPreview lastViewedDate={previewLastViewedDate} />
    </>
  );
}

/**
 * Makes the link itself the menu item instead of nesting it in one, so there is one element to
 * focus and click. That is why it takes exactly one element. The id ends the analytics name:
 * "docs" becomes "sidebar-help-docs".
 */
function HelpLink({ id, children }: { readonly id: string; readonly children: ReactElement }) {
  return (
    <DropdownMenuItem analyticsId={`sidebar-help-${id}`} analyticsCategory="sidebar" render={children} />
  );
}
