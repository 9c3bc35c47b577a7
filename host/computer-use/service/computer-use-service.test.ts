/*
 * Runs the service against a driver, an API and a clock set up by `startComputerUseService`, and
 * compares what came of it. `exchanges` lists the calls to the service in order, with their
 * account; `phases` lists the activities shown; `test` holds the switches that a case sets before
 * it acts. Work set to `untilStopped` doesn't end by itself, so such a case needs a stop or a
 * cancellation to finish.
 */
import { describe, expect, test, vi } from "vitest";
import { settled } from "@/host/platform/memory/memory-clock";
import { MINUTE_MS } from "@/shared/durations";
import { notificationOf, startComputerUseService, untilStopped } from "./testing";

describe("a request", () => {
  test("is carried out once, however often it is told of, and leaves its chat the control until the turn ends", async () => {
    const { service, exchanges, phases, test } = startComputerUseService();
    const handling = service.handleNotification(notificationOf("request_1"));
    // The second call gets the very same promise, so `toBe` also shows that no second handling
    // begins.
    expect(service.handleNotification(notificationOf("request_1"))).toBe(handling);
    await handling;
    expect(exchanges).toEqual(["user_1 claim request_1", "user_1 result request_1 done"]);
    expect([phases, test.isOpen]).toEqual([["running", "ready"], true]);

    // The grant outlives the request, which is why the connection was still open above; the
    // settled turn closes it.
    await service.settleTurn("chat_1", "run_1");
    expect([phases.at(-1), test.isOpen]).toEqual([null, false]);
  });

  test("of another chat, or beside one that runs, is given back at once", async () => {
    const { service, exchanges, test } = startComputerUseService();
    await service.handleNotification(notificationOf("request_1"));
    await service.handleNotification(notificationOf("request_2", { chatId: "chat_2" }));
    test.work = untilStopped;
    // Not awaited: it hangs in its work until the stop below, and stays the active job without a
    // result, which makes request_4 the busy case.
    void service.handleNotification(notificationOf("request_3"));
    await service.handleNotification(notificationOf("request_4"));
    expect(exchanges.filter((exchange) => exchange.includes("cancel"))).toEqual([
      "user_1 cancel request_2 desktop_unavailable",
      "user_1 cancel request_4 desktop_unavailable",
    ]);
    await service.stop();
  });

  // No data at all, an id with a slash and a missing secret each fail the form check, which comes
  // before an API is even created.
  test.each([
    { data: null },
    { data: { ...notificationOf("request_1"), chatId: "../users" } },
    { data: { ...notificationOf("request_1"), claimSecret: undefined } },
  ])("that doesn't fit is refused without a word to the service: $data", async ({ data }) => {
    const { service, exchanges } = startComputerUseService();
    await expect(service.handleNotification(data as never)).rejects.toThrow("incomplete");
    expect(exchanges).toEqual([]);
  });

  // The status picks the branch of the job run: 409 leaves nothing to give back, 403 gives the
  // request back, 413 first tries a shorter result, which is refused as well, and 404 has no
  // replacement and goes straight to the cancel.
  test.each([
    { name: "another client has", status: { claim: 409 }, followedBy: [] },
    {
      name: "can't be claimed",
      status: { claim: 403 },
      followedBy: ["cancel request_1 desktop_unavailable"],
    },
    {
      name: "has too large a result",
      status: { result: 413 },
      followedBy: [
        "result request_1 done",
        "result request_1 shorter done",
        "cancel request_1 desktop_unavailable",
      ],
    },
    {
      name: "is over when its result comes",
      status: { result: 404 },
      followedBy: ["result request_1 done", "cancel request_1 desktop_unavailable"],
    },
  ])("that $name doesn't stay open", async ({ status, followedBy }) => {
    const { service, exchanges, test } = startComputerUseService();
    Object.assign(test.status, status);
    await service.handleNotification(notificationOf("request_1"));
    expect(exchanges).toEqual(["claim request_1", ...followedBy].map((exchange) => `user_1 ${exchange}`));
  });

  test("waits for a service that is away, and can't run twice when it couldn't be given back", async () => {
    const { service, clock, exchanges, test } = startComputerUseService();
    test.status = { result: 503, cancel: 503 };
    const handling = service.handleNotification(notificationOf("request_1"));
    await clock.advance(MINUTE_MS);
    await handling;
    expect(exchanges.filter((exchange) => exchange.includes("result")).length).toBeGreaterThan(10);

    // The cancel was never confirmed, so the id stays remembered and the second offer returns the
    // old promise without an exchange.
    const { length } = exchanges;
    await service.handleNotification(notificationOf("request_1"));
    expect(exchanges).toHaveLength(length);
  });

  test("that the service cancels ends at once, with the control of its chat", async () => {
    const { service, exchanges, phases, test } = startComputerUseService();
    test.work = untilStopped;
    // The service's status ends the hanging work here. Nobody calls a stop, so the request is
    // given back as unavailable and not as stopped by the user.
    test.requestStatus = Promise.resolve("cancelled");
    await service.handleNotification(notificationOf("request_1"));
    expect(exchanges.at(-1)).toBe("user_1 cancel request_1 desktop_unavailable");
    expect(phases.at(-1)).toBeNull();
  });
});

describe("a stop", () => {
  test("while an action runs ends it, tells the assistant, and keeps the turn from going on", async () => {
    const { service, exchanges, phases, test } = startComputerUseService();
    test.work = untilStopped;
    const handling = service.handleNotification(notificationOf("request_1"));
    // Waits until the action really runs; a stop before that could meet an unclaimed request,
    // which is given back without a result.
    await vi.waitFor(() => expect(phases).toEqual(["running"]));
    expect(await service.stop()).toBe(true);
    await handling;
    expect(exchanges.slice(1)).toEqual(["user_1 result request_1 stopped", "user_1 interrupt chat_1"]);
    expect(phases).toEqual(["running", "stopping", null]);

    // Same run as before, so it is refused with `user_stop` until `settleTurn` forgets the run.
    await service.handleNotification(notificationOf("request_2"));
    expect(exchanges.at(-1)).toBe("user_1 cancel request_2 user_stop");
    await service.settleTurn("chat_1", "run_1");
    // A null result ends the job without a delivery, so the claim remains the last exchange.
    test.work = async () => null;
    await service.handleNotification(notificationOf("request_3"));
    expect(exchanges.at(-1)).toBe("user_1 claim request_3");
  });

  test("that the driver doesn't confirm keeps everything blocked until one is", async () => {
    const { service, exchanges, phases, test } = startComputerUseService();
    await service.handleNotification(notificationOf("request_1"));
    test.closes = false;
    await expect(service.stop()).rejects.toThrow("Could not confirm that Computer Use control stopped");
    // Switching off stops first, and the setting isn't written when that rejects, hence
    // `isEnabled` is still true.
    await expect(service.setEnabled(false)).rejects.toThrow();
    expect([service.getActivity()?.phase, test.isEnabled]).toEqual(["stop_failed", true]);
    // A different run, so that the refusal comes from the block and not from a stopped run.
    await service.handleNotification(notificationOf("request_2", { runId: "run_2" }));
    expect(exchanges.at(-1)).toBe("user_1 cancel request_2 desktop_unavailable");

    test.closes = true;
    expect(await service.stop()).toBe(true);
    expect(phases.at(-1)).toBeNull();
  });

  test("with nothing to stop shows nothing", async () => {
    const { service, phases } = startComputerUseService();
    expect(await service.stop()).toBe(false);
    expect(phases).toEqual([]);
  });

  test("after a change of the account speaks for the one whose chat it was", async () => {
    const { service, exchanges, test } = startComputerUseService();
    await service.handleNotification(notificationOf("request_1"));
    // request_1 is over and no job is active, so the stop has to use the API kept from that
    // request.
    test.userId = "user_2";
    await service.stop();
    expect(exchanges.at(-1)).toBe("user_1 interrupt chat_1");
  });

  test("comes by itself once a chat had the control for long", async () => {
    const { service, clock, exchanges } = startComputerUseService();
    await service.handleNotification(notificationOf("request_1"));
    await clock.advance(30 * MINUTE_MS);
    expect([service.getActivity(), exchanges.at(-1)]).toEqual([null, "user_1 interrupt chat_1"]);
  });
});

test("a shutdown lets nothing begin until it is taken back", async () => {
  const { service, exchanges, test } = startComputerUseService();
  const shutdown = service.shutdown();
  expect(service.shutdown()).toBe(shutdown);
  expect(() => service.resumeAfterShutdown()).toThrow("Computer Use shutdown is still in progress");
  await shutdown;
  // A finished shutdown still refuses requests; `resumeAfterShutdown` lifts that.
  await service.handleNotification(notificationOf("request_1"));
  expect(exchanges).toEqual(["user_1 cancel request_1 desktop_unavailable"]);

  service.resumeAfterShutdown();
  test.work = async () => null;
  await service.handleNotification(notificationOf("request_2"));
  await settled();
  expect(exchanges.at(-1)).toBe("user_1 claim request_2");
});
