/**
 * What a chat may have a driver do. Everything else that a driver offers is withheld until somebody has made sure that
 * it neither runs commands nor reads or writes files that the request names.
 */
const OFFERED: ReadonlySet<string> = new Set([
  "click",
  "get_desktop_state",
  "get_window_state",
  "invoke_menu",
  "launch_app",
  "list_apps",
  "list_windows",
  "press_key",
  "type_text",
  "verify_state",
]);

export function isWithheld(operation: string): boolean {
  return !OFFERED.has(operation);
}
