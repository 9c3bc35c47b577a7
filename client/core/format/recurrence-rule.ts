const WEEKDAYS: Readonly<Record<string, string>> = {
  MO: "Monday",
  TU: "Tuesday",
  WE: "Wednesday",
  TH: "Thursday",
  FR: "Friday",
  SA: "Saturday",
  SU: "Sunday",
};

const WORKING_DAYS = "MO,TU,WE,TH,FR";

const FREQUENCIES: Readonly<Record<string, readonly [once: string, unit: string]>> = {
  HOURLY: ["Hourly", "hours"],
  DAILY: ["Daily", "days"],
  WEEKLY: ["Weekly", "weeks"],
  MONTHLY: ["Monthly", "months"],
  YEARLY: ["Annually", "years"],
};

/** Says in a few words how often something happens. A rule that has no such words is given back as it is. */
export function describeRecurrenceRule(rule: string): string {
  const parts = parseRRuleMap(rule);
  const frequency = parts.get("FREQ") ?? "";
  const interval = Number(parts.get("INTERVAL") ?? 1);
  const words = FREQUENCIES[frequency];
  if (!words) return rule;
  if (frequency === "DAILY" && Number(parts.get("COUNT")) === 1) return "Once";
  const [once, unit] = words;
  const often = interval > 1 ? `Every ${interval} ${unit}` : once;
  const days = frequency === "WEEKLY" ? parts.get("BYDAY") : undefined;
  if (!days) return often;
  return days === WORKING_DAYS && interval <= 1 ? "Every weekday" : `${often} on ${dayNames(days)}`;
}

/** The parts of a rule by their names, with or without its "RRULE:" in front. */
export function parseRRuleMap(rule: string): ReadonlyMap<string, string> {
  const pairs = rule
    .replace(/^RRULE:/, "")
    .split(";")
    .map((part) => part.split("="));
  return new Map(pairs.flatMap(([key, value]) => (key && value ? [[key.toUpperCase(), value]] : [])));
}

/** "2MO" is the second Monday: its name is the day's. */
function dayNames(days: string): string {
  return days
    .split(",")
    .map((day) => WEEKDAYS[day.replace(/^[+-]?\d+/, "")] ?? day)
    .join(", ");
}
