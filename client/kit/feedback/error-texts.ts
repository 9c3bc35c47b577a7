interface ErrorReport {
  readonly title: string;
  /** Empty for a failure without words of its own. */
  readonly detail: string;
  readonly requestId: string | null;
  /** The path of the page it happened on. */
  readonly page: string;
}

/** What a person reads: the failure's own words as a sentence, then what to do. */
export function errorMessage(detail: string, subMessage: string): string {
  if (!detail) return subMessage;
  return `${detail}${/[.!?]$/.test(detail) ? "" : "."} ${subMessage}`;
}

/** The beginning of a report to support; its writer adds the last part. */
export function supportReport({ title, detail, requestId, page }: ErrorReport): string {
  return [
    "I encountered an error:",
    "",
    `Error: ${title}`,
    ...(detail ? [`Detail: ${detail}`] : []),
    ...(requestId ? [`Request ID: ${requestId}`] : []),
    `Page: ${page}`,
    "",
    "What I was doing:",
    "",
  ].join("\n");
}
