/*
 * Checks the header and variable values of a connection, and merges them with the stored ones into
 * one encrypted JSON text. The checks throw a 422 at the first thing they can't accept. Storing
 * checks nothing itself, so they have to run before it. A masked value passes them because storing
 * swaps it for the one that is kept.
 */
import { MASKED_VALUE } from "@/shared/connections/masked-value";
import type { ServiceContext } from "../../context";
import { ServiceError } from "../../contract/service-error";
import { decrypt, encrypt } from "../../store/encryption";

type Values = Readonly<Record<string, string>>;

const MOST = 50;
const LONGEST = 8192;

const HEADER_NAME = /^[!#$%&'*+.^_`|~\w-]{1,100}$/;
/** They belong to the connection itself: another value would lead elsewhere, or break it. */
const OWN_HEADERS =
  /^(?:host|connection|content-length|transfer-encoding|upgrade|te|trailer|expect|proxy-.*|mcp-.*)$/i;
const VARIABLE_NAME = /^[A-Za-z_]\w{0,99}$/;

/** Header or variable values as they are kept: what comes back masked stays as it was. */
export function storeValues(
  service: ServiceContext,
  id: string,
  stored: string | null,
  sent: Values | null | undefined,
): string | null {
  // Undefined leaves everything as it was, while null or an empty object clears it.
  if (sent === undefined) return stored;
  const known: Values = stored ? JSON.parse(decrypt(service, stored, id)) : {};
  // What is sent is the whole new set. With A=1 and B=2 stored, sending A masked and C=3 keeps
  // A=1, adds C=3 and drops B. An empty value, or a mask for a name that wasn't stored, leaves its
  // entry out.
  const entries = Object.entries(sent ?? {}).flatMap(([name, value]) => {
    const kept = value === MASKED_VALUE ? known[name] : value;
    return kept ? [[name, kept] as const] : [];
  });
  return entries.length > 0 ? encrypt(service, JSON.stringify(Object.fromEntries(entries)), id) : null;
}

/** The refusals never repeat a value. */
export function checkHeaders(headers: Values | null | undefined): void {
  checkValues(headers, "header", (name) => HEADER_NAME.test(name) && !OWN_HEADERS.test(name));
}

export function checkVariables(variables: Values | null | undefined): void {
  checkValues(variables, "variable", (name) => VARIABLE_NAME.test(name));
}

function checkValues(
  values: Values | null | undefined,
  what: string,
  isName: (name: string) => boolean,
): void {
  const entries = Object.entries(values ?? {});
  if (entries.length > MOST) throw new ServiceError(422, `These are more than ${MOST} ${what}s`);
  for (const [name, value] of entries) {
    if (!isName(name)) throw new ServiceError(422, `“${name.slice(0, 100)}” can't be the name of a ${what}`);
    // Variables travel as headers too, so one rule serves both: “ü” (U+00FC) passes, “€” (U+20AC)
    // and line breaks don't.
    const isSendable =
      value === MASKED_VALUE || (value.length <= LONGEST && /^[\t -~\u0080-\u00ff]*$/.test(value));
    if (!isSendable) throw new ServiceError(422, `The value of the ${what} ${name} can't be sent`);
  }
}
