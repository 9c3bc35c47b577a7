const time = new Intl.DateTimeFormat(undefined, { hour: "2-digit", minute: "2-digit", second: "2-digit" });

/** When something was said, as people here write a time of day. */
export function TranscriptTime({ at, className }: { readonly at: string; readonly className?: string }) {
  const date = new Date(at);
  if (Number.isNaN(date.getTime())) return null;
  return (
    <time dateTime={at} className={className}>
      {time.format(date)}
    </time>
  );
}
