import { defineConfig, presetIcons, presetWind3 } from 'unocss'

export default defineConfig({
  presets: [presetWind3(), presetIcons({ extraProperties: { display: 'inline-block', 'vertical-align': 'middle' } })],
  // page tables name the icon of a title button, so they are read for icons too
  content: { pipeline: { include: [/\.vue($|\?)/, /src\/.*\.ts($|\?)/] } },
  // gradients are written out: the preset's own need a browser of 2023
  rules: [
    ['bg-sunrise', { 'background-image': 'linear-gradient(#ff4a3d, #ff7a55)' }],
    ['bg-peach', { 'background-image': 'linear-gradient(90deg, #ffe3c7, #ffc9b8)' }],
    ['lazy-row', { 'content-visibility': 'auto', 'contain-intrinsic-size': 'auto 240px' }],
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
