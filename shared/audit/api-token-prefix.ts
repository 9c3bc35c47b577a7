/** The beginning of every API token, so that one left in a file or a log is recognised. */
export const API_TOKEN_PREFIX = "korvel_";
