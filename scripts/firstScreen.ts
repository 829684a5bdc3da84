import { createGenerator } from 'unocss'
import type { HtmlTagDescriptor, Plugin } from 'vite'
import utilities from '../uno.config.ts'

/**
 * Names the first script in index.html, which comes while the launch screen is drawn, and writes the utility classes there
 * that it uses. All others are in one sheet that comes with the table of pages.
 */
export const firstScreen = (): Plugin => ({
  name: 'first-screen',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      // browsers compile such scripts while they come, and not function by function when a page is to be shown
      for (const file of Object.values(bundle))
        if (file.type === 'chunk') file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
    },
  },
  async transformIndexHtml(_, { bundle = {} }) {
    const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
    const main = chunks.find(({ name }) => name === 'main')
    if (!main) return
    // what may be shown before that table is there
    const first = new Set([main.fileName])
    for (const name of first)
      for (const { fileName, imports, dynamicImports } of chunks)
        if (fileName === name)
          for (const next of [...imports, ...dynamicImports]) if (!/\bpages-/.test(next)) first.add(next)
    const code = chunks.filter(({ fileName }) => first.has(fileName)).map(({ code }) => code)
    const { css } = await (await createGenerator(utilities)).generate(code.join('\n'))

    const link = (attrs: Record<string, string>): HtmlTagDescriptor => ({
      tag: 'link',
      attrs: { ...attrs, crossorigin: true },
    })
    return [
      // the encoding has to stand within the first 1024 bytes
      { tag: 'style', children: css, injectTo: 'head' },
      ...[main.fileName, ...main.imports].map(name => link({ rel: 'modulepreload', href: `./${name}` })),
      ...Array.from(main.viteMetadata!.importedCss, name => link({ rel: 'preload', as: 'style', href: `./${name}` })),
    ]
  },
})
