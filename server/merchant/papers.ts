/*
 * Draws the papers of the seeded applications as SVG text: both sides of an identity card and a
 * business licence. `photo` lays a paper on a table, slightly turned and with a shadow, `card`
 * draws the blank card, and `lines` sets rows of label and text. Later shapes cover earlier ones,
 * so the order within the markup matters. The gradients and the filter that the papers refer to by
 * id are defined in `photo`.
 */
import { thing } from '../core/pictures.ts'

/** A photo of a document on a table. */
const photo = (table: string, paper: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 720 460" width="720" height="460" font-family="sans-serif">
<linearGradient id="table" x2="1" y2="1"><stop stop-color="${table}"/><stop offset="1" stop-color="#5b4a3c"/></linearGradient>
<linearGradient id="shine" x2="1" y2="1"><stop offset=".35" stop-color="#fff" stop-opacity="0"/><stop offset=".5" stop-color="#fff" stop-opacity=".75"/><stop offset=".62" stop-color="#fff" stop-opacity="0"/></linearGradient>
<filter id="lies"><feDropShadow dy="8" stdDeviation="10" flood-opacity=".4"/></filter>
<path fill="url(#table)" d="M0 0h720v460H0z"/><g transform="rotate(-1.5 360 230)" filter="url(#lies)">${paper}</g></svg>`

/**
 * Row `at` stands at `y + at * step`: the front's rows start at 108 with step 52, so they lie at
 * 108, 160, 212 and 264. The text begins 78 to the right of the label, enough for two characters.
 * Labels of four fill that space, which is why the texts on the card's back start with a wide
 * blank.
 */
const lines = (rows: [label: string, text: string][], x: number, y: number, step: number) =>
  rows
    .map(
      ([label, text], at) =>
        `<text x="${x}" y="${y + at * step}" font-size="19" fill="#3a7ca5">${label}<tspan x="${x + 78}" fill="#222" font-size="21">${text}</tspan></text>`,
    )
    .join('')

/**
 * The body comes after the background and before the note at the bottom, so even the reflection on
 * the back doesn't cover the note.
 */
const card = (body: string) =>
  `<rect x="60" y="40" width="600" height="380" rx="22" fill="#e6f0f4"/><path d="M60 300q150-90 300-20t300-40v158q0 22-22 22H82q-22 0-22-22z" fill="#cfe3ea"/>${body}<text x="360" y="404" text-anchor="middle" font-size="15" fill="#8aa3ad">样本 · 仅供演示</text>`

/**
 * The date of birth is read from the number, whose characters 7 to 14 hold it: 19880312 gives
 * 1988, 3 and 12. `Number` drops the leading zero of the month and the day. Only name and number
 * vary; sex, address and portrait are fixed.
 */
export const cardFront = (name: string, number: string) =>
  photo(
    '#a98a6d',
    card(
      `${lines(
        [
          ['姓名', name],
          ['性别', '女　民族 汉'],
          ['出生', `${number.slice(6, 10)} 年 ${Number(number.slice(10, 12))} 月 ${Number(number.slice(12, 14))} 日`],
          ['住址', '深圳市福田区福强路21号'],
        ],
        100,
        108,
        52,
      )}<text x="100" y="356" font-size="19" fill="#3a7ca5">公民身份号码<tspan x="242" fill="#222" font-size="25" letter-spacing="2">${number}</tspan></text><rect x="478" y="84" width="144" height="182" rx="8" fill="#f7fafb"/>${thing('woman-light', 'x="486" y="104" width="128" height="128"')}`,
    ),
  )

/** The back of the card, with a reflection that makes it unreadable. */
export const cardBack = () =>
  photo(
    '#a98a6d',
    card(
      `<circle cx="146" cy="122" r="42" fill="#d4574e"/><circle cx="146" cy="122" r="30" fill="#e8b44c"/>
<text x="400" y="114" text-anchor="middle" font-size="30" fill="#222" letter-spacing="6">居民身份证</text><text x="400" y="156" text-anchor="middle" font-size="22" fill="#444">正反面样本</text>
${lines(
  [
    ['签发机关', '　深圳市公安局福田分局'],
    ['有效期限', '　2018.03.12-2038.03.12'],
  ],
  170,
  296,
  44,
)}<path d="M60 40h600v380H60z" fill="url(#shine)"/>`,
    ),
  )

/**
 * Has a frame of its own instead of `card`, so it repeats the note that marks it as a sample. Its
 * four rows lie at 232, 272, 312 and 352, above the note at 404.
 */
export const licence = (company: string, code: string, person: string, term: string) =>
  photo(
    '#8d9aa6',
    `<rect x="60" y="30" width="600" height="400" fill="#fdfaf0"/><rect x="74" y="44" width="572" height="372" fill="none" stroke="#c9a24a" stroke-width="5"/>
<circle cx="360" cy="84" r="22" fill="#d4574e"/><text x="360" y="152" text-anchor="middle" font-size="38" font-weight="700" fill="#333" letter-spacing="14">营业执照</text>
<text x="360" y="184" text-anchor="middle" font-size="17" fill="#666">统一社会信用代码 ${code}</text>${lines(
      [
        ['名称', company],
        ['法人', person],
        ['期限', term],
        ['住所', '深圳市福田区福强路21号'],
      ],
      120,
      232,
      40,
    )}<circle cx="560" cy="340" r="46" fill="none" stroke="#d4574e" stroke-width="4" opacity=".7"/><text x="360" y="404" text-anchor="middle" font-size="14" fill="#aaa">样本 · 仅供演示</text>`,
  )
