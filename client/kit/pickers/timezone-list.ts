import { lateModule } from "@/client/kit/late-module";
import { type TimezoneOption, timezoneOption } from "./timezone-option";

/** The zone of people who have chosen none. Browsers leave it out of their lists. */
export const UTC = "Etc/UTC";

/** Browsers keep old names, under which nobody looks for these places any more. */
const RENAMED: Readonly<Record<string, string>> = {
  "America/Godthab": "America/Nuuk",
  "Asia/Calcutta": "Asia/Kolkata",
  "Asia/Katmandu": "Asia/Kathmandu",
  "Asia/Rangoon": "Asia/Yangon",
  "Asia/Saigon": "Asia/Ho_Chi_Minh",
  "Atlantic/Faeroe": "Atlantic/Faroe",
  "Europe/Kiev": "Europe/Kyiv",
  "Pacific/Enderbury": "Pacific/Kanton",
  "Pacific/Ponape": "Pacific/Pohnpei",
  "Pacific/Truk": "Pacific/Chuuk",
};

/** Less than a frame, so that nobody notices. */
const SLICE_MS = 8;
/** A busy page doesn't keep the list waiting for ever. */
const LONGEST_WAIT_MS = 100;

/** All zones from west to east. Browsers take long to describe them, so it is done while the page is idle. */
export const timezoneList = lateModule(async () => {
  const zones = new Set([UTC, ...Intl.supportedValuesOf("timeZone").map((zone) => RENAMED[zone] ?? zone)]);
  const options: TimezoneOption[] = [];
  let sliceEnd = 0;
  for (const zone of zones) {
    if (performance.now() >= sliceEnd) {
      await idleTime();
      sliceEnd = performance.now() + SLICE_MS;
    }
    options.push(timezoneOption(zone));
  }
  options.sort((one, other) => one.offset - other.offset || one.city.localeCompare(other.city));
  return { options };
});

function idleTime(): Promise<unknown> {
  return new Promise((resolve) => requestIdleCallback(resolve, { timeout: LONGEST_WAIT_MS }));
}
