import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import stylistic from '@stylistic/eslint-plugin'
import importX from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

/** The rooms of the app and of the demo service from the bottom up. A room imports from itself and from those below it. */
const rooms = {
  'src': [['platform'], ['core', 'services'], ['device'], ['base'], ['components'], ['pages']],
  'src/pages': [['baseinfo', 'user'], ['selector'], ['report'], ['bill'], ['tab']],
  'demo': [['records'], ['books'], ['start'], ['kinds'], ['bills'], ['reports'], ['print'], ['methods']],
}

const downwardsOnly = Object.entries(rooms).flatMap(([top, levels]) => levels.slice(0, -1).map((room, level) => ({
  target: room.map(name => `./${top}/${name}`),
  from: levels.slice(level + 1).flat().map(name => `./${top}/${name}`),
  message: `Imports point downwards: ${levels.toReversed().map(names => names.join(' and ')).join(', ')}.`,
})))

export default ts.config(
  { ignores: ['dist', '.cache', 'node_modules', 'test-results', 'src/components.d.ts'] },
  ts.configs.recommended,
  stylistic.configs.customize({ arrowParens: false, braceStyle: 'stroustrup' }),
  vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    plugins: { 'import-x': importX },
    settings: { 'import-x/resolver-next': [createTypeScriptImportResolver({ project: 'tsconfig.json' })] },
    rules: {
      // Short lists and records may share a line.
      '@stylistic/list-style': 'off',
      '@stylistic/max-statements-per-line': 'off',
      '@stylistic/no-mixed-operators': 'off',
      'import-x/no-cycle': 'error',
      'import-x/no-restricted-paths': ['error', { zones: downwardsOnly }],
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      // A method passed as it is would lose its page.
      'vue/v-on-handler-style': ['error', 'inline'],
      'vue/no-v-html': 'error',
      'vue/multi-word-component-names': 'off',
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/html-self-closing': ['error', { html: { void: 'never', normal: 'always', component: 'always' } }],
      'vue/require-default-prop': 'off',
      // A page is handed to the parts of its view to be worked with, as in `v-model="page.drawerShow"`.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      'vue/component-name-in-template-casing': ['error', 'kebab-case', { registeredComponentsOnly: false, ignores: ['/^[A-Z]/'] }],
    },
  },
)
