const number = /^\d+$/;

/** The tags of the stage's labels, with the possible values of their attributes. */
const tags: Readonly<Record<string, Readonly<Record<string, RegExp>>>> = {
  font: { color: /^#([\da-f]{6}|[\da-f]{8})$/i, size: number },
  br: {},
  img: { src: /./, width: number, height: number },
};

/** A value that code fills in. */
const place = /^\$\{\w+\}$/;

/** Finds markup that a label would show as text, or not at all. `isThere` knows the pictures. */
export function faultsInWords(words: string, isThere: (picture: string) => boolean): string[] {
  const faults = Array.from(words.matchAll(/(?<!\$)\{\d+\}/g), ([number]) => `${number} needs a $ before it`);
  for (const [part] of words.matchAll(/\$[({](?!\w+\})[^)}]*[)}]?/g))
    faults.push(`${part} isn't a placeholder such as \${0}`);
  let fonts = 0;
  for (const [tag, close, name = '', attributes = '', end] of words.matchAll(/<(\/?)([a-z]\w*)([^<>]*)(>?)/gi)) {
    const known = tags[name];
    if (!known || !end) {
      // One mistake: the tag that closes it is just as unknown.
      if (!close || !words.includes(`<${name}`)) faults.push(`${tag} isn't a tag; for a plain <, write &lt;`);
    } else if (name === 'font') fonts += close ? -1 : 1;
    const rest = attributes.replace(
      /([^\s=/]+)\s*=\s*(?:'([^']*)'|"([^"]*)"|([^\s/]+))/g,
      (all, attribute, ...[one, two, bare]) => {
        const value: string = one ?? two ?? bare;
        if (place.test(value)) return '';
        if (attribute === 'src' && known && !isThere(value)) faults.push(`there is no picture ${value}`);
        return known?.[attribute]?.test(value) ? '' : all;
      },
    );
    if (known && rest.replace(/[\s/]/g, '')) faults.push(`${tag}: ${rest.trim()} isn't possible`);
  }
  if (fonts) faults.push('a <font> or its </font> is missing');
  return faults;
}
