import { defineConfig, presetIcons, presetWind3 } from 'unocss'

export default defineConfig({
  presets: [
    presetWind3({ preflight: 'on-demand' }),
    presetIcons({ extraProperties: { display: 'inline-block', 'vertical-align': 'middle' } }),
  ],
  // page tables name the icon of a title button, so they are read for icons too
  content: { pipeline: { include: [/\.vue($|\?)/, /src\/.*\.ts($|\?)/] } },
  // components and page tables are given an icon by its bare name, such as picture="tool-line"
  extractors: [
    {
      name: 'icon names',
      extract: ({ code }) =>
        Array.from(code.matchAll(/['":]([a-z\d-]+-(?:line|fill))['"]/g), ([, icon]) => `i-mingcute-${icon}`),
    },
  ],
  // a class on a control wins over the control's own look, whichever sheet was loaded first
  postprocess(utility) {
    utility.selector = `#app ${utility.selector}`
  },
  // gradients are written out: the preset's own need a browser of 2023
  rules: [
    ['bg-sunrise', { 'background-image': 'linear-gradient(#ff4a3d, #ff7a55)' }],
    ['bg-peach', { 'background-image': 'linear-gradient(90deg, #ffe3c7, #ffc9b8)' }],
    ['bg-gold', { 'background-image': 'linear-gradient(120deg, #fdf0d2, #e9c17c)' }],
    [
      'lazy-row',
      // without a size that they know, browsers before 2022 would take a row off the screen as empty
      [
        ['content-visibility', 'auto'],
        ['contain-intrinsic-size', '240px'],
        ['contain-intrinsic-size', 'auto 240px'],
      ],
    ],
    ['safe-bottom', { 'padding-bottom': 'env(safe-area-inset-bottom)' }],
    ['safe-top', { 'padding-top': 'env(safe-area-inset-top)' }],
  ],
  shortcuts: {
    card: 'rounded-card bg-white',
    tag: 'rounded-sm px-1 text-[10px] leading-4',
  },
  theme: {
    colors: {
      brand: '#ff2e2e', // the one red: prices, main buttons, badges
      ink: '#1f2329',
      muted: '#8a9099',
      line: '#f0f1f3',
      page: '#f5f6f8',
      member: '#8a5a19',
      'member-soft': '#fdf1dc',
    },
    borderRadius: { card: '12px' },
  },
})
