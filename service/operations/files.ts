/*
 * Takes files through their upload and gives out the addresses they are read from. startFileUpload
 * stores a record and answers with an upload address, and completeFileUpload marks the record
 * ready once the bytes have been received. Reading goes through fileFor, which is given the person
 * asking. viewFile also serves visitors without a session, provided the file stands in a text that
 * is open to everybody.
 */
import { MAX_FILE_SIZE_BYTES, wholeMegabytes } from "@/shared/files/size-limit";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { checkDiskRoom } from "../files/disk-room";
import { fileAddress, fileAnswer, files as filesIn, newFile, SAVED } from "../files/files";
import { isUploaded, uploadAddress } from "../files/uploads";
import { checkDocument, previewAddress } from "../previews/file-pages";
import { canvases } from "../records/canvases";
import { placesOf } from "../records/file-places";
import { fileFor } from "../rights/files";
import { canOpen } from "../rights/levels";
import { operations } from "./operations";

/** Where the browser shows a file as a page of its own within another. Pictures and sound show either way. */
const FRAMES = new Set(["iframe", "frame", "embed", "object"]);

export const files = operations({
  startFileUpload({ user, body, store, service }) {
    // Goes by the size the client announces, so a file that is too large is refused before a
    // record or an upload address exists.
    if (body.size > MAX_FILE_SIZE_BYTES) {
      const limit = wholeMegabytes(MAX_FILE_SIZE_BYTES);
      throw new ServiceError(413, `File is too large, must be less than ${limit}MB`);
    }
    checkDiskRoom(service.dataFolder, body.size);
    const { filename, content_type, size, is_listed = true, source = null } = body;
    const file = filesIn(store).put({
      ...newFile(service, {
        organization_id: user.organization_id,
        owner_id: user.id,
        filename,
        content_type,
        size,
      }),
      is_listed,
      source,
    });
    return { data: { session_url: uploadAddress(service, file), file: fileAnswer(service, file) } };
  },

  async completeFileUpload({ user, query, store, service }) {
    const file = filesIn(store).get(query.file_id);
    // Uploads are completed by their owner alone; an unknown id fails the same test.
    if (file?.owner_id !== user.id) throw notFound("File");
    // The client's word isn't enough to make a file ready. After a 409 the record is unchanged, so
    // the call can be repeated once the rest has arrived.
    if (!(await isUploaded(service, file)))
      throw new ServiceError(409, "The file hasn't been received whole");
    const ready = filesIn(store).patch(file.id, { status: "ready" }) ?? file;
    return { data: fileAnswer(service, ready) };
  },

  getFile({ user, path, store, service }) {
    return { data: fileAnswer(service, fileFor(store, user, path.file_id)) };
  },

  getHtmlPreviewUrl({ user, path, store, service }) {
    const file = fileFor(store, user, path.file_id);
    return { data: { url: previewAddress(service, "html", file) } };
  },

  async getDocxPreviewUrl({ user, path, store, service }) {
    const file = fileFor(store, user, path.file_id);
    // Awaited first, so that a document failing this check gets no preview address.
    await checkDocument(service, file);
    return { data: { url: previewAddress(service, "document", file) } };
  },

  async viewFile({ session, user, path, query, store, service, raw }) {
    // Visitors are looked up as nobody, and then have to pass the stricter test of the next line
    // as well.
    const file = fileFor(store, session ? user : undefined, path.file_id);
    if (!session && !(await standsInOpenText(service, file.id))) throw notFound("File");
    const url = fileAddress(service, file);
    // An explicit false gives the address as data; with redirect left out or true the browser is
    // sent there.
    if (query.redirect === false) return { data: { url } };
    // A link that saves the file loses that meaning on its way to the other origin, and would replace the page.
    const location = FRAMES.has(raw.headers.get("sec-fetch-dest") ?? "") ? url : `${url}&${SAVED}`;
    // For a sec-fetch-dest of "iframe" the location is the bare address; for "document", "image"
    // or a missing header SAVED is added. Joining with & relies on the address having a query
    // already.
    return new Response(null, { status: 302, headers: { location } });
  },
});

/** Visitors see what stands in a text that is open to everybody, not what once stood there. */
async function standsInOpenText(service: ServiceContext, fileId: string): Promise<boolean> {
  const { store } = service;
  // Looks the canvas up anew at each call, because it may be closed or deleted while
  // prepareReading is awaited below.
  const findOpen = (id: string) => {
    const canvas = canvases(store).get(id);
    return canvas && canOpen(store, undefined, canvas) ? canvas : undefined;
  };
  const open = placesOf(store, fileId).filter(({ kind, id }) => kind === "text" && findOpen(id));
  // The stored content is tried first, as it needs no preparation; a hit here spares the loop
  // below.
  if (open.some(({ id }) => findOpen(id)?.content.includes(fileId))) return true;
  // The id may be missing from the stored content and still stand in what readCanvas returns,
  // which is prepared first. Texts are taken one at a time, and the first hit ends the search.
  for (const { id } of open) {
    await service.prepareReading(id);
    if (findOpen(id) && service.readCanvas(id)?.content.includes(fileId)) return true;
  }
  return false;
}
