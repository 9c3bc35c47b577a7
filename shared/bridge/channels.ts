/** A request's payload and the host's answer. */
interface Call<P, A> {
  payload: P;
  answer: A;
}

export interface Requests {
  "capture-screenshot": Call<unknown, unknown>;
  "get-mission-control-locator-enabled": Call<unknown, unknown>;

  "tab-drag:drop": Call<unknown, unknown>;
  "tab-drag:ghost-show": Call<unknown, unknown>;
  "tab-drag:merge-window": Call<unknown, unknown>;
  "tab-drag:preview": Call<unknown, unknown>;
  "tab-window:open-window-for-tab": Call<unknown, unknown>;

  "get-global-ask-shortcut-status": Call<unknown, unknown>;
  "set-global-ask-shortcut-settings": Call<unknown, unknown>;

  "get-debug-data": Call<unknown, unknown>;
  "get-open-at-login": Call<unknown, unknown>;
  "get-was-opened-at-login": Call<unknown, unknown>;
  "install-claude-mcp": Call<unknown, unknown>;
  "read-claude-config": Call<unknown, unknown>;
  "uninstall-claude-mcp": Call<unknown, unknown>;

  "get-current-version-info": Call<unknown, unknown>;
  "get-rc-channel-selection": Call<unknown, unknown>;
  "get-update-download-state": Call<unknown, unknown>;

  "package-local-skill": Call<unknown, unknown>;
  "scan-local-skills": Call<unknown, unknown>;

  "download-file": Call<unknown, unknown>;

  /** The active account's token, which pages hold in memory only; null when nobody is signed in. */
  "get-access-token": Call<undefined, string | null>;
  "get-accounts": Call<unknown, unknown>;
  /** The S256 challenge of the verifier that the host holds for the next sign-in. */
  "get-code-challenge": Call<undefined, string>;
  "sign-out-current-account": Call<unknown, unknown>;
  "switch-account": Call<unknown, unknown>;

  "get-features-config": Call<unknown, unknown>;

  "computer-use:get-activity": Call<unknown, unknown>;
  "computer-use:get-settings": Call<unknown, unknown>;
  "computer-use:request-permission": Call<unknown, unknown>;
  "computer-use:restart-for-screen-recording": Call<unknown, unknown>;
  "computer-use:set-enabled": Call<unknown, unknown>;
  "computer-use:stop": Call<unknown, unknown>;

  "get-auto-record-apps-allowlist": Call<unknown, unknown>;
  "get-auto-record-calendar-events-enabled": Call<unknown, unknown>;
  "get-auto-stop-recordings-enabled": Call<unknown, unknown>;
  "get-default-input-device": Call<unknown, unknown>;
  "get-meeting-detection-enabled": Call<unknown, unknown>;
  "get-meeting-detection-excluded-apps": Call<unknown, unknown>;
  "get-meeting-join-shortcut-status": Call<unknown, unknown>;
  "get-menu-bar-meetings-enabled": Call<unknown, unknown>;
  "get-ongoing-recording": Call<unknown, unknown>;
  "get-permissions-status": Call<unknown, unknown>;
  "get-show-non-meeting-events": Call<unknown, unknown>;
  "is-transcription-available": Call<unknown, unknown>;
  "notification-window:get-data": Call<unknown, unknown>;
  "notification-window:get-stack-data": Call<unknown, unknown>;
  "request-audio-capture-permission": Call<unknown, unknown>;
  "request-microphone-permission": Call<unknown, unknown>;
  "set-meeting-join-shortcut-settings": Call<unknown, unknown>;
  "test-recording-permissions": Call<unknown, unknown>;
  "transcription-window:get-state": Call<unknown, unknown>;
}

export interface PageMessages {
  "dev:override-env": unknown;
  "dev:reset-env-overrides": unknown;

  log: unknown;
  "page-zoom-changed": unknown;

  "app-did-boot": unknown;
  "app-did-render-route": unknown;
  "set-app-theme": unknown;
  "set-dialog-overlay-active": unknown;
  "set-mission-control-locator-enabled": unknown;

  "tab-window:state-changed": unknown;
  "user-loaded": unknown;

  "tab-drag:begin-window": unknown;
  "tab-drag:end-window": unknown;
  "tab-drag:ghost-dismiss": unknown;

  "global-ask-window:hide": unknown;
  "global-ask-window:navigate": unknown;
  "global-ask-window:open-canvas": unknown;
  "global-ask-window:open-main-app": unknown;
  "global-ask-window:set-interaction-active": unknown;

  "desktop-notification:chat-on-screen": unknown;
  "desktop-notification:set-badge-count": unknown;
  "set-open-at-login": unknown;

  "check-for-updates": unknown;
  "force-install-update": unknown;
  "install-update": unknown;
  "request-rc-channel-opt-in-change": unknown;
  "set-rc-channel-opt-in": unknown;

  "begin-add-account": unknown;
  "sign-out": unknown;

  "dev:simulate-deeplink": unknown;

  "features-config-loaded": unknown;
  "request-features-config-refresh": unknown;

  "calendar-connected": unknown;
  "calendar-disconnected": unknown;
  "change-transcription-language": unknown;
  "collab-stop-recording-received": unknown;
  "meeting-notes:ready": unknown;
  "navigate-to-recording-canvas": unknown;
  "notification-window:close": unknown;
  "notification-window:dismiss-notification": unknown;
  "notification-window:drag-end": unknown;
  "notification-window:drag-move": unknown;
  "notification-window:navigate": unknown;
  "notification-window:open": unknown;
  "notification-window:open-event-settings": unknown;
  "notification-window:record-clicked": unknown;
  "notification-window:set-height": unknown;
  "notification-window:set-ignore-mouse-events": unknown;
  "notification-window:set-join-shortcut-available": unknown;
  "notification-window:start-drag": unknown;
  "recording-start-requested": unknown;
  "set-auto-record-apps-allowlist": unknown;
  "set-auto-record-calendar-events-enabled": unknown;
  "set-auto-stop-recordings-enabled": unknown;
  "set-meeting-detection-enabled": unknown;
  "set-meeting-detection-excluded-apps": unknown;
  "set-menu-bar-meetings-enabled": unknown;
  "set-show-non-meeting-events": unknown;
  "start-transcription": unknown;
  "stop-transcription": unknown;
  "transcription-window:close": unknown;
  "transcription-window:dismiss-meeting": unknown;
  "transcription-window:drag-end": unknown;
  "transcription-window:drag-move": unknown;
  "transcription-window:meeting-start-failed": unknown;
  "transcription-window:navigate": unknown;
  "transcription-window:set-ignore-mouse-events": unknown;
  "transcription-window:start-drag": unknown;
  "transcription-window:start-meeting": unknown;
  "windows-audio-capture-chunk": unknown;
  "windows-audio-capture-error": unknown;
  "windows-audio-output-state": unknown;
}

export interface HostMessages {
  "manual-update-completed": unknown;

  "app-theme-changed": unknown;
  "app-theme-preference-changed": unknown;
  "main-window:mission-control-locator-state": unknown;

  "tab-window:adopt-tabs": unknown;
  "tab-window:reset-tabs": unknown;

  "tab-drag:handoff-end": unknown;
  "tab-drag:handoff-move": unknown;
  "tab-drag:insert": unknown;
  "tab-drag:preview-clear": unknown;
  "tab-drag:request-merge": unknown;
  "tab-drag:window-merged": unknown;
  "tab-window:adopt-tab": unknown;

  "global-ask-shortcut-status-changed": unknown;
  "global-ask-window:hidden": unknown;
  "global-ask-window:shown": unknown;
  "navigate-to-canvas": unknown;

  "rc-channel-opt-in-change-requested": unknown;
  "rc-channel-selection-updated": unknown;
  "update-available": unknown;
  "update-download-state-changed": unknown;
  "update-not-available": unknown;

  "new-agent": unknown;
  "new-chat": unknown;
  "new-memo": unknown;
  "new-memo-with-recording": unknown;
  "new-tab": unknown;
  "open-dev-settings": unknown;
  "open-settings": unknown;
  "open-shortcuts-help": unknown;

  "app-info-header-changed": unknown;
  "force-upgrade": unknown;

  "access-token-changed": string | null;
  "account-switched": unknown;
  "auth-callback": unknown;
  "code-challenge-updated": string;
  "sign-out": unknown;

  "app-deeplink": unknown;

  "user-events:inbox-changed": unknown;

  "features-config-refresh-requested": unknown;
  "features-config-updated": unknown;

  "computer-use:activity-changed": unknown;

  "audio-levels": unknown;
  "calendar-events-synced": unknown;
  "collab-stop-recording-received": unknown;
  "default-input-device-changed": unknown;
  "meeting-join-shortcut-status-changed": unknown;
  "meeting-notes:show-toast": unknown;
  "menu-bar-meetings-changed": unknown;
  "mic-activity": unknown;
  "notification-window:join-shortcut-pressed": unknown;
  "notification-window:set-data": unknown;
  "notification-window:set-stack-data": unknown;
  "ongoing-recording-created": unknown;
  "ongoing-recording-stopped": unknown;
  "open-calendar-event": unknown;
  "open-meetings-event-settings": unknown;
  "start-recording-from-join-shortcut": unknown;
  "start-recording-from-notification": unknown;
  "start-recording-from-pill": unknown;
  "transcription-connection-status": unknown;
  "transcription-data": unknown;
  "transcription-error": unknown;
  "transcription-interim-data": unknown;
  "transcription-stopped": unknown;
  "transcription-window:join-shortcut-pressed": unknown;
  "transcription-window:state": unknown;
}

export type Request = keyof Requests;
export type PageMessage = keyof PageMessages;
export type HostMessage = keyof HostMessages;
