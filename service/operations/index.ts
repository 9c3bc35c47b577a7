import { canvases } from "./canvases";
import { features } from "./features";
import { files } from "./files";
import { folders } from "./folders";
import type { OperationHandlers } from "./operations";
import { people } from "./people";
import { signIn } from "./sign-in";

/** Every operation that is built, one line an area. */
export const handlers: OperationHandlers = {
  ...canvases,
  ...features,
  ...files,
  ...folders,
  ...people,
  ...signIn,
};
