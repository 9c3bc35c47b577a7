const LANGUAGE_CLASS = /(?:^|\s)language-(\S+)/;

/** The language that somebody gave a piece of code, as markdown writes it on the code's element. */
export function codeLanguage(className: string | undefined): string | undefined {
  return className?.match(LANGUAGE_CLASS)?.[1]?.toLowerCase();
}
