/*
 * Finds the label and icon for the channel of a message. Known types come from a fixed table, a
 * missing type or "korvel" gives undefined, and other types get a label made from the type itself
 * and a globe.
 */
import type { IconName } from "@/client/kit/icons/registry";

interface TransportDisplay {
  readonly label: string;
  readonly icon: IconName;
}

const TRANSPORTS: Readonly<Record<string, TransportDisplay>> = {
  slack: { label: "Slack", icon: "IconSlack" },
  microsoft_teams: { label: "Microsoft Teams", icon: "IconBubbles" },
  discord: { label: "Discord", icon: "IconBubbles" },
  github: { label: "GitHub", icon: "IconCode" },
  linear: { label: "Linear", icon: "IconBubbles" },
  email: { label: "e-mail", icon: "IconEmail2" },
};

/** The channel through which a message came; nothing for this client's own. */
export function transportDisplay(type: string | undefined): TransportDisplay | undefined {
  if (!type || type === "korvel") return undefined;
  // Looks at own keys only, so a type like "constructor" doesn't hit an inherited member. "my_app"
  // isn't in the table and is shown as "my app".
  return Object.hasOwn(TRANSPORTS, type)
    ? TRANSPORTS[type]
    : { label: type.replaceAll("_", " "), icon: "IconGlobus" };
}
