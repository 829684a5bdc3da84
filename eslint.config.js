import { createNodeResolver, importX } from 'eslint-plugin-import-x'
import sort from 'eslint-plugin-simple-import-sort'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

const areas = ['mall', 'account', 'local', 'trip', 'social', 'merchant']
const noPhone = [
  ...['window', 'navigator', 'localStorage', 'sessionStorage', 'location', 'open', 'alert', 'confirm'].map(name => ({
    name,
    message: 'Only src/platform touches the phone and the browser.',
  })),
]
const own = (patterns, message) => ({ patterns: [{ group: patterns, message }] })
/** Parts of a template by their own tags, and what they are given, as it is or bound. */
const plain =
  'VElement[rawName=/^[a-z0-9]+$/]:not([rawName=/^(a|button|input|textarea|label|component|slot|template)$/])'
const click = 'VAttribute[directive=true][key.name.name="on"][key.argument.name="click"]'
const given = name => `VAttribute:matches([key.name="${name}"], [key.argument.name="${name}"])`
const isMade = 'VAttribute[key.name="role"][value.value=/^(link|button)$/]'

const ofPage = (name, importNames) => ({ name, importNames, message: 'Take it from usePage(): it does nothing late.' })

export default ts.config(
  { ignores: ['dist', 'dist-phone', 'android', 'ios', 'test-results', 'playwright-report'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended-error'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    plugins: { sort },
    rules: {
      'no-undef': 'off',
      // from afar to near
      'sort/imports': ['error', { groups: [['^\\u0000', '^node:', '^@?\\w', '^~icons/', '^@/', '^']] }],
      // servers answer records that no type here describes in full
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { ignoreRestSiblings: true }],
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      'vue/require-default-prop': 'off',
      // prettier lays out the templates
      'vue/html-indent': 'off',
      'vue/max-attributes-per-line': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/attributes-order': 'off',
      'vue/no-restricted-syntax': [
        'error',
        ...[
          `${plain} > VStartTag:has(${click}):not(:has(${given('role')}))`,
          `${plain} > VStartTag:has(${isMade}):not(:has(${given('tabindex')}))`,
        ].map(selector => ({
          selector,
          message:
            'What can be tapped is an <a> or a <button>, or has role and tabindex. role="presentation" is for what only repeats or ends something.',
        })),
      ],
    },
  },
  {
    files: ['src/**', 'server/**'],
    // the rule reads the screens that a file imports too
    languageOptions: { parserOptions: { parser: ts.parser } },
    plugins: { 'import-x': importX },
    settings: {
      'import-x/extensions': ['.ts', '.vue'],
      'import-x/resolver-next': [
        createNodeResolver({
          extensions: ['.ts', '.vue'],
          tsconfig: { configFile: `${import.meta.dirname}/tsconfig.json` },
        }),
      ],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'], 'vue-eslint-parser': ['.vue'] },
    },
    // a file that is loaded only when it is needed may lead back
    rules: { 'import-x/no-cycle': ['error', { ignoreExternal: true, allowUnsafeDynamicCyclicDependency: true }] },
  },
  // imports point one way: platform <- shell <- areas, and an area enters another only through its index.ts
  {
    files: ['src/platform/**'],
    rules: {
      'no-restricted-imports': ['error', own(['@/*', '../*'], 'The platform layer stands on nothing of ours.')],
    },
  },
  {
    files: ['src/shell/**'],
    rules: {
      'no-restricted-imports': [
        'error',
        own(
          areas.flatMap(area => [`@/${area}`, `@/${area}/**`]),
          'The shell knows no area.',
        ),
      ],
      'no-restricted-globals': ['error', ...noPhone],
    },
  },
  ...areas.map(area => ({
    files: [`src/${area}/**`],
    rules: {
      'no-restricted-imports': [
        'error',
        own(
          [...areas.filter(other => other !== area).map(other => `@/${other}/*`), '@capacitor/*'],
          'Use what the other area exports from its index.ts.',
        ),
      ],
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          paths: [
            ofPage('@/shell/page/navigation', [
              'navigateTo',
              'redirectTo',
              'navigateBack',
              'switchTab',
              'reLaunch',
              'goSkip',
            ]),
            ofPage('@/shell/page/dialogs', ['confirmDialog', 'alertDialog']),
          ],
        },
      ],
      'no-restricted-globals': ['error', ...noPhone],
    },
  })),
)
