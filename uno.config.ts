import { defineConfig, presetWind3 } from 'unocss'

export default defineConfig({
  presets: [presetWind3({ preflight: 'on-demand' })],
  // tables beside the pages name colours too
  content: { pipeline: { include: [/\.vue($|\?)/, /src\/.*\.ts($|\?)/] } },
  // scripts say these, which are no classes there; as classes they'd bring thirty properties to each element
  blocklist: ['filter', 'blur', 'transform'],
  // a class on a control wins over the control's own look, whichever sheet was loaded first
  postprocess: utility => void (utility.selector = `#app ${utility.selector}`),
  // gradients are written out: the preset's own need a browser of 2023
  rules: [
    ['bg-sunrise', { 'background-image': 'linear-gradient(#e5281f, #f0603c)' }],
    ['bg-meadow', { 'background-image': 'linear-gradient(#0d8540, #35a269)' }],
    ['bg-peach', { 'background-image': 'linear-gradient(90deg, #ffe3c7, #ffc9b8)' }],
    ['bg-gold', { 'background-image': 'linear-gradient(120deg, #fdf0d2, #e9c17c)' }],
    // for the outermost element of a bar; its own padding belongs to an element inside
    ['safe-bottom', { 'padding-bottom': 'env(safe-area-inset-bottom)' }],
    // for the outermost element of a page without such a bar: what stands last stays clear of the home indicator
    ['page-end', { 'padding-bottom': 'calc(16px + env(safe-area-inset-bottom))' }],
    ['safe-top', { 'padding-top': 'env(safe-area-inset-top)' }],
    // as high as what the title bar leaves free, for pages with a ground of their own
    [
      'fill-page',
      [
        ['min-height', 'calc(100vh - 44px - env(safe-area-inset-top))'],
        ['min-height', 'calc(100dvh - 44px - env(safe-area-inset-top))'],
      ],
    ],
    // a sticky head under the title bar
    ['under-title', { top: 'calc(44px + env(safe-area-inset-top))' }],
    [
      'in-rental',
      {
        '--van-primary-color': '#0d8540',
        '--van-button-primary-background': '#0d8540',
        '--van-button-primary-border-color': '#0d8540',
        '--van-tabs-bottom-bar-color': '#0d8540',
        '--van-picker-confirm-action-color': '#0d8540',
      },
    ],
  ],
  shortcuts: {
    card: 'rounded-card bg-white',
    tag: 'rounded-sm px-1 text-[10px] leading-4',
  },
  theme: {
    colors: {
      brand: '#e0131c', // prices, main buttons, badges; never for a state
      ride: '#0d8540', // the rental side's main buttons and chosen things
      // states, by who moves next; on a ground of the same colour at 10 %, as in bg-wait/10
      act: '#d11d24', // you: to pay, to confirm, refused, running out
      wait: '#a85400', // someone else: to be sent, under review, on its way back
      done: '#0a7a3f', // nobody: in use, online, paid, finished
      link: '#2c6bdd',
      ink: '#1f2329',
      muted: '#6b7079', // words that explain, and states that are closed
      faint: '#a8adb5', // arrows, placeholders, things out of use; never for words to read
      line: '#f0f1f3',
      page: '#f5f6f8',
      member: '#8a5a19',
      'member-soft': '#fdf1dc',
    },
    borderRadius: { card: '12px' },
  },
})
