import { SPACE_DOMAIN } from "@/contract/spaceDomain";

type Tree = { [key: string]: string | Tree };
type Loaded<Files> = { [Name in keyof Files]: Files[Name] extends () => infer Texts ? Texts : Files[Name] };

/** Each file of texts is loaded when a screen first asks for it: a start needs few of them, and in one language. */
export function onDemand<Files extends object>(files: Files): Loaded<Files> {
  const group = {};
  for (const [name, file] of Object.entries(files)) {
    let texts: Tree | undefined;
    const get = () => (texts ??= typeof file === "function" ? withDomain(file()) : file);
    Object.defineProperty(group, name, { get, enumerable: true });
  }
  return group as Loaded<Files>;
}

/** No screen passes the spaces' domain to the texts that name it, so it is written into them here, once. */
function withDomain(tree: Tree): Tree {
  for (const key in tree) {
    const entry = tree[key]!;
    if (typeof entry !== "string") withDomain(entry);
    else if (entry.includes("{domain}")) tree[key] = entry.replaceAll("{domain}", SPACE_DOMAIN);
  }
  return tree;
}
