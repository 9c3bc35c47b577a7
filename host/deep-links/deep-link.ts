import { checkAddress } from "@/shared/address/check-address";

/** What an address from outside asks for. */
export type DeepLink =
  /** A sign-in in the browser comes back. */
  | { readonly kind: "auth-callback"; readonly isImpersonation: boolean }
  | { readonly kind: "app" | "universal"; readonly route: string }
  | { readonly kind: "unknown" };

export interface LinkGround {
  /** The client's own scheme: "korvel", or "korvel-dev" outside production. */
  readonly scheme: string;
  /** Links to the web app open in the client too. */
  readonly webBaseUrl: string;
}

export function readDeepLink(address: string, { scheme, webBaseUrl }: LinkGround): DeepLink {
  const own = address.startsWith(`${scheme}://`) ? address.slice(`${scheme}:/`.length) : undefined;
  if (own !== undefined && isUnder("/auth/callback", own)) {
    return { kind: "auth-callback", isImpersonation: /[?&]impersonate=true(&|$)/.test(own) };
  }
  if (own !== undefined && isUnder("/app", own)) return routeLink("app", own.slice("/app".length));
  const universal = routeUnder(webBaseUrl, address);
  return universal === undefined ? { kind: "unknown" } : routeLink("universal", universal || "/");
}

/** The first argument of a start that is a link. */
export function findDeepLink(args: readonly string[], ground: LinkGround): string | undefined {
  return args.find((argument) => isDeepLink(argument, ground));
}

export function isDeepLink(text: string, { scheme, webBaseUrl }: LinkGround): boolean {
  return text.startsWith(`${scheme}://`) || routeUnder(webBaseUrl, text) !== undefined;
}

/** A route such as "//other.example" would lead a page away. An empty one means the page as it is. */
function routeLink(kind: "app" | "universal", route: string): DeepLink {
  const isOwnPath = route === "" || checkAddress(route.replace(/^(?=[?#])/, "/"))?.kind === "path";
  return isOwnPath ? { kind, route } : { kind: "unknown" };
}

/** Origins are compared, not texts: "https://korvel.example.evil.example" begins like the web app too. */
function routeUnder(base: string, address: string): string | undefined {
  if (!URL.canParse(base) || !URL.canParse(address)) return undefined;
  const [web, url] = [new URL(base), new URL(address)];
  const folder = web.pathname.replace(/\/$/, "");
  if (url.origin !== web.origin || !isUnder(folder, url.pathname)) return undefined;
  return url.pathname.slice(folder.length) + url.search + url.hash;
}

function isUnder(folder: string, path: string): boolean {
  return path.startsWith(folder) && /^([/?#]|$)/.test(path.slice(folder.length));
}
