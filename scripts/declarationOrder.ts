// Part of `npm test lint`. In a component or a hook, a function may not read what is declared further down: the React
// Compiler keeps such a function when only that value has changed, and it goes on with the old one.
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { type NodePath, parseSync, traverse } from "@babel/core";

const isComponentOrHook = (name: string | undefined) => /^(use)?[A-Z]/.test(name ?? "");

function nameOf({ node, parent }: NodePath): string | undefined {
  const named = "id" in node && node.id ? node.id : "id" in parent ? parent.id : undefined;
  return named?.type === "Identifier" ? named.name : undefined;
}

/** Each read of a later declaration, as "file:line: name". */
function readsTooEarly(file: string, text: string): string[] {
  const found: string[] = [];
  const plugins = ["typescript", ...(file.endsWith("x") ? ["jsx"] : [])] as ["typescript"];
  const options = { babelrc: false, configFile: false, parserOpts: { plugins } } as const;
  traverse(parseSync(text, options)!, {
    Function(path) {
      if (!isComponentOrHook(nameOf(path))) return;
      for (const [name, { kind, identifier, scope, referencePaths }] of Object.entries(path.scope.bindings))
        if (kind === "const" || kind === "let")
          for (const { node, scope: reader } of referencePaths)
            if (node.start! < identifier.start! && reader.getFunctionParent() !== scope)
              found.push(
                `${file}:${node.loc!.start.line}: ${name} is declared below, in line ${identifier.loc!.start.line}`,
              );
    },
  });
  return found;
}

const files = readdirSync("src", { recursive: true, encoding: "utf8" }).filter((file) => /\.tsx?$/.test(file));
const found = files.map((file) => join("src", file)).flatMap((file) => readsTooEarly(file, readFileSync(file, "utf8")));
console.log(found.join("\n") || `${files.length} files: nothing is read above its declaration.`);
process.exitCode = found.length ? 1 : 0;
