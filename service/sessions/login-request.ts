import type { ServiceContext } from "../context";
import { safeReturnAddress } from "../gateway/origins";
import { CODE_CHALLENGE } from "./secrets";

/** What a sign-in was opened for; it travels along with the login page's forms. */
export interface LoginRequest {
  readonly flow: "web" | "app";
  /** Flow "web": where to go afterwards. */
  readonly returnTo: string;
  /** Flow "app": binds the sign-in to the desktop client that began it. */
  readonly codeChallenge: string;
  readonly form: "sign-in" | "sign-up";
  readonly addAccount: boolean;
}

/** Reads the page's parameters; undefined when a desktop client sent no usable challenge. */
export function readLoginRequest(service: ServiceContext, query: URLSearchParams): LoginRequest | undefined {
  const flow = query.get("flow") === "app" ? "app" : "web";
  const codeChallenge = query.get("code_challenge") ?? "";
  const method = query.get("code_challenge_method") ?? "S256";
  if (flow === "app" && (!CODE_CHALLENGE.test(codeChallenge) || method !== "S256")) return undefined;
  return {
    flow,
    codeChallenge,
    returnTo: safeReturnAddress(service, query.get("redirect_uri")),
    form: query.get("screen_hint") === "sign-up" ? "sign-up" : "sign-in",
    addAccount: query.get("add_account") === "true",
  };
}

/** The parameters again, with the other form if one is named. */
export function loginQuery(request: LoginRequest, form: LoginRequest["form"] = request.form): string {
  const query = new URLSearchParams({ flow: request.flow });
  if (request.flow === "app") {
    query.set("code_challenge", request.codeChallenge);
    query.set("code_challenge_method", "S256");
  } else query.set("redirect_uri", request.returnTo);
  query.set("screen_hint", form);
  if (request.addAccount) query.set("add_account", "true");
  return query.toString();
}
