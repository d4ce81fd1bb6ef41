import { IntlMessageFormat } from "intl-messageformat";
import { createTranslator } from "use-intl";
import { type Locale, MESSAGES } from "@/messages";

type Tree = { [key: string]: string | Tree };
type Element = ReturnType<IntlMessageFormat["getAst"]>[number];
type Samples = Record<string, unknown[]>;

/** English has no plural here, but is given the count that the French text needs. */
const COUNTED_IN_FRENCH_ONLY = ["start.addedForYou", "erp.projets.list.openWord"];

const textsOf = (tree: Tree, path = ""): [string, string][] =>
  Object.entries(tree).flatMap(([key, value]) =>
    typeof value === "string" ? [[path + key, value] as [string, string]] : textsOf(value, `${path}${key}.`),
  );

/** The arguments of a text, each with values that reach all of its branches. */
function samplesOf(elements: Element[], samples: Samples = {}): Samples {
  for (const element of elements) {
    const name = "value" in element ? element.value : "#";
    if ("children" in element) {
      samples[name] = [(words: unknown) => words];
      samplesOf(element.children, samples);
    } else if ("options" in element) {
      samples[name] = "offset" in element ? [0, 1, 5] : Object.keys(element.options);
      for (const option of Object.values(element.options)) samplesOf(option.value, samples);
    } else if (name !== "#" && element.type !== 0) samples[name] ??= [element.type === 1 ? "mot" : 0.5];
  }
  return samples;
}

function argumentsOf(key: string, text: string): Samples {
  try {
    return samplesOf(new IntlMessageFormat(text, "fr").getAst());
  } catch (fault) {
    throw new Error(`${key} can't be read: ${fault}`);
  }
}

test("French and English hold the same texts, with the same arguments", () => {
  const english = new Map(textsOf(MESSAGES.en));
  const french = textsOf(MESSAGES.fr);
  expect([...english.keys()].sort()).toEqual(french.map(([key]) => key).sort());
  const differing = french.filter(([key, text]) => {
    const names = [text, english.get(key)!].map((each) => Object.keys(argumentsOf(key, each)).sort().join());
    return names[0] !== names[1];
  });
  expect(differing.map(([key]) => key).sort()).toEqual([...COUNTED_IN_FRENCH_ONLY].sort());
});

test.each<Locale>(["fr", "en"])("every text can be shown, in each of its forms (%s)", (locale) => {
  const faults: string[] = [];
  const t = createTranslator({
    locale,
    messages: MESSAGES[locale],
    onError: ({ message }) => faults.push(message),
  });
  for (const [key, text] of textsOf(MESSAGES[locale])) {
    const samples = argumentsOf(key, text);
    // No screen passes the spaces' domain: a text that still asks for it would show its key.
    if ("domain" in samples) faults.push(`${key} asks for the domain`);
    for (let form = 0; form < Math.max(1, ...Object.values(samples).map((values) => values.length)); form++) {
      const values = Object.entries(samples).map(([name, each]) => [name, each[form % each.length]]);
      t.rich(key as never, Object.fromEntries(values) as never);
    }
  }
  expect(faults).toEqual([]);
});
