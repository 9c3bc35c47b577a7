import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import createClient, { type Client } from "openapi-fetch";
import type { paths } from "@/api/types";
import type { Clock } from "@/shared/clock";
import { type RunningService, startService } from "./service";
import { sessionCookie } from "./sessions/cookie";
import { signInBrowser } from "./sessions/sessions";

export interface TestService extends RunningService {
  /** Signs a person in and answers the value for a `Cookie` header. */
  signIn(personId: string): string;
  /** The JSON interface as this cookie's user, or as nobody. */
  client(cookie?: string): Client<paths>;
  /** The JSON interface as a person who has just signed in. */
  as(personId: string): Client<paths>;
}

interface TestOptions {
  readonly clock?: Clock;
  /** One that another service has left. It is gone at the end, too. */
  readonly dataFolder?: string;
}

/** A whole service in this process, on a free port and with a data folder of its own; answers are checked. */
export async function startTestService(options: TestOptions = {}): Promise<TestService> {
  const dataFolder = options.dataFolder ?? (await mkdtemp(join(tmpdir(), "korvel-service-")));
  const service = await startService({
    port: 0,
    fresh: false,
    development: false,
    checkAnswers: true,
    ...options,
    dataFolder,
  });
  const signIn = (personId: string) => {
    const setCookie = sessionCookie(service, signInBrowser(service, personId, undefined, false));
    return setCookie.split(";", 1)[0] ?? "";
  };
  const client = (cookie = "") =>
    createClient<paths>({ baseUrl: `${service.address}/api`, headers: { cookie } });
  return {
    ...service,
    signIn,
    client,
    as: (personId) => client(signIn(personId)),
    async stop() {
      await service.stop();
      await rm(dataFolder, { recursive: true, force: true });
    },
  };
}
