import type { OutgoingHttpHeaders } from "node:http";
import type { Plugin } from "vite";

const SOURCE_MAP = "\n//# sourceMappingURL=data:";

/**
 * Serves the modules of a test run. Every file has a page of its own, which reads hundreds of them: so they go without
 * their source maps, three quarters of what they weigh, of which the runner has its own copy; and what was made for one
 * page is kept for the next.
 */
export function lightModules(): Plugin {
  return {
    name: "korvel:light-modules",
    configureServer({ middlewares }) {
      const served = new Map<string, { headers: OutgoingHttpHeaders; code: string }>();
      middlewares.use((request, response, next) => {
        const { url = "" } = request;
        const known = served.get(url);
        if (known) {
          response.writeHead(200, known.headers).end(known.code);
          return;
        }
        const end = response.end.bind(response);
        response.end = ((content?: unknown, ...rest: []) => {
          const isModule = String(response.getHeader("content-type")).startsWith("text/javascript");
          if (!isModule || response.statusCode !== 200 || !content) return end(content, ...rest);
          const [code = ""] = String(content).split(SOURCE_MAP, 1);
          served.set(url, { headers: response.getHeaders(), code });
          return end(code, ...rest);
        }) as typeof response.end;
        next();
      });
    },
  };
}
