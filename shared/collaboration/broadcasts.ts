/** Begins each message to everybody in a shared document, as opposed to messages of the sync protocol's own. */
export const BROADCAST_PREFIX = "korvel:";
