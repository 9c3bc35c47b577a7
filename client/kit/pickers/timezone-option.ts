export interface TimezoneOption {
  /** The zone's IANA name. */
  readonly value: string;
  /** "Kathmandu, Nepal Time (GMT+05:45)" */
  readonly label: string;
  /** Hours east of Greenwich, with fractions. */
  readonly offset: number;
  readonly city: string;
}

/** The zone of people who have chosen none. Browsers leave it out of their lists. */
export const UTC = "Etc/UTC";

/** Names and offsets are those of this winter day, whatever day it is: a zone keeps its place in the list. */
const REFERENCE = new Date(Date.UTC(2026, 0, 1));

/** How a time zone is offered; nothing for a name that the browser doesn't know. */
export function knownTimezoneOption(zone: string): TimezoneOption | undefined {
  const longOffset = zoneName(zone, "longOffset");
  if (longOffset === undefined) return undefined;
  const offsetText = longOffset === "GMT" ? "GMT+00:00" : longOffset;
  const city = zone.slice(zone.lastIndexOf("/") + 1).replaceAll("_", " ");
  const genericName = zoneName(zone, "shortGeneric");
  return {
    value: zone,
    label: genericName ? `${city}, ${genericName} (${offsetText})` : `${city} (${offsetText})`,
    offset: offsetHours(offsetText),
    city,
  };
}

/** How a time zone is offered. A name that the browser doesn't know stands for itself. */
export function timezoneOption(zone: string): TimezoneOption {
  return knownTimezoneOption(zone) ?? { value: zone, label: zone, offset: 0, city: zone };
}

function zoneName(zone: string, style: "longOffset" | "shortGeneric"): string | undefined {
  try {
    const format = new Intl.DateTimeFormat("en-US", { timeZone: zone, timeZoneName: style });
    return format.formatToParts(REFERENCE).find(({ type }) => type === "timeZoneName")?.value ?? "";
  } catch {
    // That is how the browser says that it doesn't know the zone.
    return undefined;
  }
}

function offsetHours(offsetText: string): number {
  const [, sign, hours, minutes] = /^GMT([+-])(\d\d):(\d\d)$/.exec(offsetText) ?? [];
  const size = Number(hours ?? 0) + Number(minutes ?? 0) / 60;
  return sign === "-" ? -size : size;
}
