/**
 * Limits don't hold for root, so a service that runs as root starts shells under an id that nobody else has. Undefined
 * when shells run as the service's own user.
 */
export const SHELL_USER_ID = process.getuid?.() === 0 ? 61_000 : undefined;
