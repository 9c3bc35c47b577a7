/** Where a client that is too old for the service is led to. */
export const FORCE_UPGRADE_PATH = "/force-upgrade";
