/*
 * Runs the preview frame in a real browser against small pages in data addresses, whose scripts
 * play the other side of the message protocol. The tests can't look into those pages, so the pages
 * also post what they receive to the parent window, where it is gathered in a list. The frame is
 * rendered together with the header, since the annotate button and the zoom menu are drawn there
 * through a portal. Listening has to begin before the frame is opened, or messages sent during
 * loading are missed.
 */
import { describe, expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { AttachmentStore } from "@/client/chat/composer/attachment-store";
import { ComposerAttachmentsProvider } from "@/client/chat/composer/composer-attachments-provider";
import { appQueryClient } from "@/client/core/api/queries";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { CONNECT_SOURCE } from "@/shared/previews/app-data-messages";
import { FRAME_MESSAGE_SOURCE } from "@/shared/previews/frame-messages";
import { PreviewHeader } from "../header/preview-header";
import { PreviewHeaderProvider } from "../header/preview-header-provider";
import { HtmlPreviewFrame, type HtmlPreviewFrameProps } from "./html-preview-frame";

/** A page of its own origin. `reply` writes into its body, which the test can't read otherwise. */
function pageWith(script: string): string {
  // Without the encoding a "#" in the script would end the data, and a "%" could be read as an
  // escape.
  return `data:text/html,${encodeURIComponent(`<body><script>${script}</script>`)}`;
}

/** What pages of tests told the window, besides what they answer. */
function heardFromPages() {
  const heard: unknown[] = [];
  const listen = ({ data }: MessageEvent) => {
    // The frame's own protocol messages arrive at the same window; they carry no `heard` field and
    // are passed over. Comparing with undefined lets false or 0 through.
    if (data?.heard !== undefined) heard.push(data.heard);
  };
  window.addEventListener("message", listen);
  return heard;
}

/** With a store for comments they can be made. */
function openFrame(props: Partial<HtmlPreviewFrameProps>, attachments?: AttachmentStore) {
  // Later props win: the defaults here, then those of the test, then those of a change. At a width
  // of 632 a page 600 wide fits at zoom 1, with 32 left for the margins.
  const view = (more: Partial<HtmlPreviewFrameProps> = {}) => (
    <div style={{ width: 632, height: 400 }}>
      <ComposerAttachmentsProvider
        canvasId="canvas_1"
        store={attachments}
        fileAnnotationsEnabled={Boolean(attachments)}
      >
        <PreviewHeaderProvider>
          <PreviewHeader />
          <HtmlPreviewFrame
            fileId="file_1"
            fileName="plan.html"
            fileContentType="text/html"
            queryKey={["preview", "file_1"]}
            resolvePreviewUrl={async () => ({ url: pageWith("") })}
            {...props}
            {...more}
          />
        </PreviewHeaderProvider>
      </ComposerAttachmentsProvider>
    </div>
  );
  return openView(view(), { user: {} }).then((screen) => ({
    ...screen,
    // Renders the same tree again, so the components keep their state and see only new props.
    // Props of an earlier change aren't remembered.
    change: (more: Partial<HtmlPreviewFrameProps>) => screen.rerender(view(more)),
  }));
}

/**
 * A locator searches anew at each use, so it can be made before anything is rendered, and it also
 * finds the new iframe that comes with another address.
 */
const frame = page.getByTitle("plan.html");

describe("the address", () => {
  it("stays what it was when a newer one comes, until another file is shown", async () => {
    // The running call is already counted in `mock.calls`, so the first address holds "1", the
    // second "2" and so on. The script is a bare string that does nothing but make the addresses
    // differ.
    const resolvePreviewUrl = vi.fn(async () => ({
      url: pageWith(`"${resolvePreviewUrl.mock.calls.length}"`),
    }));
    const onPreviewDisplayed = vi.fn();
    const { change } = await openFrame({ resolvePreviewUrl, onPreviewDisplayed });
    await expect.element(frame).toHaveAttribute("src", pageWith('"1"'));
    // The key matches by its beginning, and the promise settles once the fetch is done. The second
    // address has therefore arrived when the old one is checked below.
    await appQueryClient.refetchQueries({ queryKey: ["preview"] });
    expect(resolvePreviewUrl).toHaveBeenCalledTimes(2);
    await expect.element(frame).toHaveAttribute("src", pageWith('"1"'));
    // Another file starts with nothing pinned, so its address, from the third call, is taken.
    await change({ fileId: "file_2", queryKey: ["preview", "file_2"] });
    await expect.element(frame).toHaveAttribute("src", pageWith('"3"'));
    // Once for "1" and once for "3"; the second address was fetched but not shown.
    expect(onPreviewDisplayed).toHaveBeenCalledTimes(2);
  });

  it("is asked for again when there was none, while the reason stays in sight", async () => {
    let answer = Promise.reject<{ url: string }>(new Error("gone"));
    // Marks the rejection as handled, since it exists before the query picks it up and would
    // otherwise be reported as an error of the run.
    answer.catch(() => {});
    await openFrame({
      resolvePreviewUrl: () => answer,
      // Null for other errors means that they have no view of their own, so they would get the
      // common error state instead of being pinned.
      renderError: (error) => (error instanceof Error && error.message === "gone" ? <p>Not found</p> : null),
    });
    await expect.element(page.getByText("Not found")).toBeVisible();
    let succeed = (_: { url: string }) => {};
    // The resolver reads `answer` when it is called, so the next fetch gets this open promise.
    // `succeed` is replaced at once, while the promise is being constructed.
    answer = new Promise((resolve) => {
      succeed = resolve;
    });
    // Not awaited yet: the fetch hangs until `succeed` is called, and that gap is what the next
    // lines look at.
    const retry = appQueryClient.refetchQueries({ queryKey: ["preview"] });
    // Without this wait the text could be checked before the fetch has begun, which would prove
    // nothing.
    await expect.poll(() => appQueryClient.isFetching()).toBe(1);
    await expect.element(page.getByText("Not found")).toBeVisible();
    succeed({ url: pageWith("") });
    await retry;
    await expect.element(frame).toBeVisible();
  });

  it("can be asked for again by hand", async () => {
    // Needs a query client that doesn't retry this error by itself: the second call succeeds, so
    // the error state would never show.
    const resolvePreviewUrl = vi
      .fn()
      .mockRejectedValueOnce(new Error("no"))
      .mockResolvedValue({ url: pageWith("") });
    await openFrame({ resolvePreviewUrl });
    await expect.element(page.getByText("Failed to load preview")).toBeVisible();
    await page.getByRole("button", { name: "Try again" }).click();
    await expect.element(frame).toBeVisible();
  });
});

it("gives an app its data as soon as it loads, and nothing else", async () => {
  fakeService({
    "GET /data_stores/app/app_1": {
      data: { app_id: "app_1", store_id: "store_1", store_name: "Votes", tables: [] },
    },
  });
  const heard = heardFromPages();
  // The script opens the connection while the page is still loading, so the bridge must be
  // listening before the address is set. The first answer lists operations, which makes the app
  // ask for its store; the store's name comes with the second.
  const app = `
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = ({ data }) => {
      parent.postMessage({ heard: data.data?.store_name ?? data.ok }, "*");
      if (data.operations) port1.postMessage({ requestId: "1", op: "store" });
    };
    parent.postMessage({ source: "${CONNECT_SOURCE}", nonce: "n1", version: 1 }, "*", [port2]);
    try { parent.document.title; } catch { parent.postMessage({ heard: "closed off" }, "*"); }`;
  await openFrame({
    resolvePreviewUrl: async () => ({ url: pageWith(app), appId: "app_1", bridgeNonce: "n1" }),
  });
  // Compares the whole list, so order and number count. "closed off" is first because the script
  // tries the parent's document right after posting, before an answer can reach it.
  await expect.poll(() => heard).toEqual(["closed off", true, "Votes"]);
});

it("takes comments on what its page finds at a press, with a picture of it", async () => {
  // The upload never gets beyond its start, but its request is recorded and can be read below.
  const service = fakeService({ "POST /files/upload/start": () => new Promise(() => {}) });
  const heard = heardFromPages();
  const rect = { x: 20, y: 30, width: 200, height: 40 };
  const attachments = new AttachmentStore();
  await openFrame(
    {
      // The page is drawn at its natural 600 by 900 from the corner, so places on it equal places
      // in the viewport and the picture is asked for with `rect` unchanged. A scroll makes it send
      // a new state unasked, with the page moved up by the delta.
      resolvePreviewUrl: async () => ({
        url: pageWith(`
          const viewportSize = { width: innerWidth, height: innerHeight };
          const rect = ${JSON.stringify(rect)};
          const documentPageSize = { width: 600, height: 900 };
          const spot = { documentPageNumber: 1, documentPageCount: 1, documentPageSize, documentPageRect: rect };
          const state = (y) => ({
            ...{ currentPage: 1, pageCount: 1, naturalPageWidth: 600, zoom: 1 },
            pages: [{ pageNumber: 1, rect: { x: 0, y, ...documentPageSize } }],
          });
          const answers = {
            "describe-point": { viewportSize, point: { x: 50, y: 50 }, element: { rect, selector: "h1" }, ...spot },
            "capture-region": { screenshotDataUrl: "data:image/png;base64,AAAA" },
            "document-metrics": state(0),
          };
          addEventListener("message", ({ data }) => {
            parent.postMessage({ heard: [data.type, data.delta ?? data.rect] }, "*");
            const { source, requestId, type, delta } = data;
            parent.postMessage({ source, requestId, type: "result", result: answers[type] }, "*");
            if (delta) parent.postMessage({ source, type: "document-state", result: state(-delta.deltaY) }, "*");
          });`),
      }),
    },
    attachments,
  );
  await page.getByRole("button", { name: "Annotate" }).click();
  await expect.element(page.getByRole("button", { name: "Annotating" })).toBeVisible();
  // Looked up at each use, because the layer can only be found once annotating is on.
  const layer = () => document.querySelector("[data-annotation-capture]") as HTMLElement;
  await userEvent.click(layer(), { position: { x: 50, y: 50 } });
  await page.getByRole("textbox", { name: "Describe a change, or ask a question" }).fill("Shorter");
  await userEvent.keyboard("{Enter}");
  // The attachment comes only after several answers from the page, hence the polling. Further
  // fields are ignored, but the list must hold exactly one entry.
  await expect
    .poll(() => attachments.get())
    .toMatchObject([
      {
        type: "file_annotation",
        fileId: "file_1",
        body: "Shorter",
        target: { type: "html_element", element: { selector: "h1" } },
      },
    ]);
  expect(heard).toContainEqual(["capture-region", rect]);
  const upload = service.requests.find(({ url }) => url.endsWith("/files/upload/start"));
  expect(await upload?.json()).toMatchObject({ filename: "plan.html-html-element-annotation.png" });

  // The mark stays on what it is about.
  const mark = page.getByRole("button", { name: "Annotation 1" });
  // Measured in the window, so the number changes when the mark is moved with the page.
  const markTop = () => mark.element().getBoundingClientRect().top;
  await expect.element(mark).toBeVisible();
  const before = markTop();
  // The layer lies over the page and takes the wheel, so the scroll has to be passed on as a
  // message. The page then stands at y = -20, and the spot at 30 - 20 = 10, which lifts the mark
  // by 20.
  await userEvent.wheel(layer(), { delta: { y: 20 } });
  await expect.poll(markTop).toBe(before - 20);
  expect(heard).toContainEqual(["scroll-by", { deltaX: 0, deltaY: 20 }]);
});

describe("a document in pages", () => {
  /** Answers as a document of three pages does, and tells what it is asked. */
  function documentPage(changes = "") {
    // Requests change `state`, and each answer is a copy of it. `changes` runs after the request
    // has been applied and before the answer, so it can spoil the figures. Page 3 also reports a
    // zoom of 1.25 unasked, without keeping it in `state`.
    return pageWith(`
      const state = { currentPage: 1, pageCount: 3, naturalPageWidth: 600, zoom: 0.5 };
      const say = (message) => parent.postMessage({ source: "${FRAME_MESSAGE_SOURCE}", ...message }, "*");
      addEventListener("message", ({ data }) => {
        const { requestId, type, source, ...payload } = data;
        parent.postMessage({ heard: [type, ...Object.values(payload)] }, "*");
        if (type === "set-document-zoom") state.zoom = payload.zoom;
        if (type === "scroll-to-document-page") state.currentPage = payload.pageNumber;
        ${changes}
        say({ requestId, type: "result", result: { ...state } });
        if (payload.pageNumber === 3) {
          say({ type: "document-zoom-input", result: { ...state, zoom: 1.25 } });
        }
      });`);
  }
  const openDocument = (url: string) =>
    openFrame({ documentControls: true, resolvePreviewUrl: async () => ({ url }) });
  const next = page.getByRole("button", { name: "Next page" });
  // The name only has to begin with "Zoom", so the locator holds while the level changes. The role
  // keeps the menu's "Zoom to fit" item out.
  const zoom = page.getByRole("button", { name: /^Zoom/ });

  it("is fitted to its place, turned by its pager and sized by its menu", async () => {
    const heard = heardFromPages();
    await openDocument(documentPage());
    await expect.element(page.getByText("1 of 3")).toBeVisible();
    // The page starts at 0.5, so 100% is the fitted zoom and not the page's own. The next line
    // checks that the page was really told.
    await expect.element(zoom).toHaveTextContent("100%");
    await expect.poll(() => heard).toContainEqual(["set-document-zoom", 1]);

    await next.click();
    await expect.element(page.getByText("2 of 3")).toBeVisible();
    await zoom.click();
    await page.getByRole("menuitem", { name: "150%" }).click();
    await expect.poll(() => heard).toContainEqual(["set-document-zoom", 1.5]);

    // The third page zooms by itself, as somebody's fingers there would.
    await next.click();
    await expect.element(zoom).toHaveTextContent("125%");
    // Page 3 of 3 is the end. The button says so by `aria-disabled`, not by the `disabled`
    // attribute.
    await expect.element(next).toHaveAttribute("aria-disabled", "true");
    await userEvent.click(zoom);
    await page.getByRole("menuitem", { name: "Zoom to fit" }).click();
    await expect.element(zoom).toHaveTextContent("100%");
  });

  it("isn't believed when its figures are none", async () => {
    const heard = heardFromPages();
    // The first figures are still good; after the first zoom request each answer carries NaN and
    // is refused as a whole.
    await openDocument(documentPage("if (type === 'set-document-zoom') state.zoom = NaN;"));
    await expect.poll(() => heard).toContainEqual(["set-document-zoom", 1]);
    // Asking for page 2 needs the count of 3 from the earlier good answer, so a refused answer
    // must not wipe what was known.
    await next.click();
    await expect.poll(() => heard).toContainEqual(["scroll-to-document-page", 2]);
    // While the frame finds its size there may be several, but none is asked for again.
    const zooms = heard.map(String).filter((message) => message.startsWith("set-document-zoom"));
    // Each entry became text such as "set-document-zoom,1", so a set drops repeats. The lists are
    // equal only if no zoom was sent twice, which a loop of asking and refusing would do.
    expect(zooms).toEqual([...new Set(zooms)]);
    await expect.element(zoom).toHaveTextContent("100%");
  });
});
