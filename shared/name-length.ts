/** The longest name, title or label that the service takes, in characters. */
export const MAX_NAME_LENGTH = 255;
