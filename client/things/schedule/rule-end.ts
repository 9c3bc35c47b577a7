import { DateTime } from "luxon";

const MOMENT = "yyyyMMdd'T'HHmmss'Z'";
const DAY = "yyyyMMdd";

/** The end of a day where the schedule runs, written for everywhere. */
export function writeRuleEnd(lastDay: DateTime, timezone: string): string {
  return lastDay.setZone(timezone, { keepLocalTime: true }).endOf("day").toUTC().toFormat(MOMENT);
}

/** The last day of a rule. Nobody can pick a time of day: one that a rule has none the less isn't shown. */
export function readRuleEnd(until: string, timezone: string): DateTime | undefined {
  const day = DateTime.fromFormat(endingDay(until, timezone) ?? until.slice(0, DAY.length), DAY);
  return day.isValid ? day : undefined;
}

/** So long after Greenwich the day ends in Hawaii; later ends are those of the next day east of the date line. */
const LATEST_END_HOURS = 10;
const QUARTER_MINUTES = 15;

/**
 * The day with whose end a rule ends, as "20270131"; undefined when it ends within a day. Some ends follow the clock of
 * whoever set them, wherever that was: the time tells of which day they are.
 */
export function endingDay(until: string, timezone: string): string | undefined {
  if (until.length === DAY.length) return until;
  const end = DateTime.fromFormat(until, MOMENT, { zone: "utc" });
  const here = end.setZone(timezone);
  if (here.hasSame(here.endOf("day"), "second")) return here.toFormat(DAY);
  const isMidnightSomewhere = end.plus({ seconds: 1 }).toSeconds() % (QUARTER_MINUTES * 60) === 0;
  return isMidnightSomewhere ? end.minus({ hours: LATEST_END_HOURS }).toFormat(DAY) : undefined;
}
