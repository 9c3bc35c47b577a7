import type { ModelApi } from "@/api/types";

/** Routes that the providers' packages add themselves. People paste whole endpoints. */
const ROUTES: Readonly<Record<ModelApi, RegExp>> = {
  openai_responses: /\/responses$/,
  openai_chat_completions: /\/chat\/completions$/,
  anthropic_messages: /\/messages$/,
  google_genai: /\/models(\/[^/]*)?$/,
};

/** Gateways are named by their root; where no version follows it, the interface's own does. */
const VERSIONS: Partial<Record<ModelApi, string>> = { anthropic_messages: "/v1", google_genai: "/v1beta" };
const VERSION_END = /\/v\d+\w*$/;

/** The address to which the request route is added, whether somebody typed it with that route or without. */
export function requestBase(api: ModelApi, typed: string): string {
  const { origin, pathname } = new URL(typed);
  const path = pathname.replace(/\/+$/, "").replace(ROUTES[api], "").replace(/\/+$/, "");
  const version = VERSION_END.test(path) ? "" : (VERSIONS[api] ?? "");
  return `${origin}${path}${version}`;
}

export interface AgentPlatformPlace {
  /** Up to the location, without a slash at its end. */
  readonly root: string;
  readonly projectId: string;
  readonly location: string;
  /** What the address names below the location, such as "/endpoints/1234". */
  readonly rest: string;
}

const PLACE = /^(?<path>.*\/projects\/(?<projectId>[^/]+)\/locations\/(?<location>[^/]+))(?<rest>.*)$/;

/** Where in Google Cloud an Agent Platform address leads. */
export function agentPlatformPlace(typed: string): AgentPlatformPlace | undefined {
  const address = URL.canParse(typed) ? new URL(typed) : undefined;
  const groups = address && PLACE.exec(address.pathname)?.groups;
  if (!groups) return undefined;
  const { path = "", projectId = "", location = "", rest = "" } = groups;
  return { root: `${address.origin}${path}`, projectId, location, rest: rest.replace(/\/+$/, "") };
}

/** The address below which Agent Platform speaks an interface. */
export function agentPlatformBase(api: ModelApi, { root, rest }: AgentPlatformPlace): string {
  switch (api) {
    case "google_genai":
      return `${root}/publishers/google`;
    case "anthropic_messages":
      return `${root}/publishers/anthropic/models`;
    default: {
      const endpoint = rest.replace(ROUTES.openai_chat_completions, "");
      return `${root}${endpoint || "/endpoints/openapi"}`;
    }
  }
}
