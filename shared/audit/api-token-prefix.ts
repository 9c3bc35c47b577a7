/** How every API token begins, so that one left in a file or a log is recognised. */
export const API_TOKEN_PREFIX = "korvel_";
