import { Hono } from "hono";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import type { AnswerStream } from "../streams/serve-streams";
import { takeFault } from "../trial-desk/faults";
import { createApi, errorResponse } from "./api";

/** Answers event streams asked for over a socket, by the operations and with the faults that requests meet. */
export function answerStreams(service: ServiceContext): AnswerStream {
  const api = new Hono();
  api.route("/api", createApi(service, { checkAnswers: false, onlyStreams: true }));
  api.notFound(() => errorResponse(new ServiceError(404, "No such stream"), createId("req")));
  return async (request) => {
    const { pathname, search } = new URL(request.url);
    return (await takeFault(service, pathname + search, request.method)) ?? api.fetch(request);
  };
}
