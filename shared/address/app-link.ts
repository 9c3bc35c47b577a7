import { ACCOUNT_PARAMETER } from "./account-parameter";

/**
 * The scheme of links that the operating system hands over to the desktop client, apart for production and development.
 */
export function clientScheme(isProduction: boolean): string {
  return isProduction ? "korvel" : "korvel-dev";
}

/** A link that opens a path, such as "/m/memo_1?chatId=chat_1", in the desktop client as one of its users. */
export function buildAppDeepLink(path: string, userId: string | undefined, isProduction: boolean): string {
  const url = new URL(path, "http://pages.invalid");
  if (userId) url.searchParams.set(ACCOUNT_PARAMETER, userId);
  return `${clientScheme(isProduction)}://app${url.pathname}${url.search}${url.hash}`;
}
