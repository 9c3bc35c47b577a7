/** The local service and its files, at whatever port they were started. */
const THIS_MACHINE = "http://localhost:* http://127.0.0.1:*";
const THIS_MACHINE_SOCKETS = "ws://localhost:* ws://127.0.0.1:*";

/**
 * The policy on what a page of the client may load and run, sent by whoever serves it. Scripts come from the client's
 * own files only: a text that slips into the page as markup can't run. A nonce admits the scripts that a development
 * server adds.
 */
export function contentPolicy(nonce?: string): string {
  return [
    "default-src 'self'",
    // Compiled modules, such as the code highlighter's, count as scripts.
    `script-src 'self' 'wasm-unsafe-eval'${nonce ? ` 'nonce-${nonce}'` : ""}`,
    // Editor and charts place what they draw by styles in the markup.
    "style-src 'self' 'unsafe-inline'",
    "font-src 'self' data:",
    `img-src 'self' data: blob: korvel-file: https: ${THIS_MACHINE}`,
    `media-src 'self' data: blob: korvel-file: https: ${THIS_MACHINE}`,
    // Uploads go to signed addresses of the service's choice.
    `connect-src 'self' data: blob: https: wss: ${THIS_MACHINE} ${THIS_MACHINE_SOCKETS}`,
    `frame-src 'self' blob: https: ${THIS_MACHINE}`,
    "worker-src 'self' blob:",
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'self'",
    "frame-ancestors 'none'",
  ].join("; ");
}
