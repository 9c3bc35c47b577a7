/*
 * Builds the sorted zone options once, as the worker loads, and posts them in a single message.
 */
import { timezoneOption, UTC } from "./timezone-option";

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

/**
 * The set keeps one entry where a browser lists both the old and the new name, or lists UTC
 * itself.
 */
const zones = new Set([UTC, ...Intl.supportedValuesOf("timeZone").map((zone) => RENAMED[zone] ?? zone)]);
const options = Array.from(zones, (zone) => timezoneOption(zone));
options.sort((one, other) => one.offset - other.offset || one.city.localeCompare(other.city));
postMessage(options);
