interface ChannelSpaces {
  readonly connectionName: string;
  readonly count: number;
  readonly connected: boolean;
  /** People choose what stands on their navigation rail. */
  readonly customizable: boolean;
}

/** What connecting a channel does to the navigation. */
export function describeChannelSpaces({
  connectionName,
  count,
  connected,
  customizable,
}: ChannelSpaces): string {
  const lead = connected ? `${connectionName} added` : `Connecting ${connectionName} adds`;
  const isOne = count === 1;
  if (!customizable) return `${lead} ${isOne ? "this page" : "these pages"} to your navigation rail.`;
  const pages = isOne ? "an optional page" : "optional pages";
  const them = isOne ? "it" : "them";
  return `${lead} ${pages} to your navigation rail. Pin ${them} from More to keep ${them} in view.`;
}
