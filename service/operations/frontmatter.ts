/*
 * Answers an editor of the canvas with the errors in the sent frontmatter, as data rather than as
 * a failed request.
 */
import { skillFrontmatterErrors } from "../records/skill-frontmatter";
import { canvasFor } from "../rights/canvases-and-folders";
import { operations } from "./operations";

export const frontmatter = operations({
  validateFrontmatter({ user, path, body, store }) {
    canvasFor(store, user, path.canvas_id, "editor");
    return { data: { errors: skillFrontmatterErrors(body) } };
  },
});
