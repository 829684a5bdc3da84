import { cityPlaces } from './cityPlaces.ts'
import { CELL, chance, crossing, linesAcross, mainRoadNear, type Pixel, toPixel } from './grid.ts'

const { PI, ceil, cos, floor, max, min, round, sin } = Math

const cities = [...cityPlaces].map(([name, place]) => ({ name, at: toPixel(place), seed: name.charCodeAt(0) }))

/** Something round with an uneven edge, such as a wood. */
function patch([x, y]: Pixel, radius: number, seed: number) {
  const edge = Array.from({ length: 11 }, (_, at): Pixel => {
    const [far, turn] = [radius * (0.6 + 0.8 * chance(seed, at)), (at * 2 * PI) / 11]
    return [x + 1.25 * far * cos(turn), y + far * sin(turn)]
  })
  const bows = edge.map(([x, y], at) => {
    const [nextX, nextY] = edge[(at + 1) % edge.length]
    return [x, y, (x + nextX) / 2, (y + nextY) / 2].map(round).join(' ')
  })
  return `M${bows.at(-1)!.split(' ').slice(2).join(' ')}Q${bows.join('Q')}z`
}

/** A tile from further up, where cities are places on the map. What is large there stays as one comes nearer. */
export function countryTile(zoom: number, column: number, row: number) {
  const scale = 2 ** (16 - zoom)
  const size = 256 * scale
  const corner = [column * size, row * size]
  const seen = ([x, y]: Pixel) => [x - corner[0], y - corner[1]]
  const around = (step: number) =>
    corner.map(from => Array.from({ length: ceil(size / step) + 3 }, (_, at) => floor(from / step) - 1 + at))

  /** The smallest main roads that can be told apart from here. */
  const least = 12 - zoom
  let [woods, lakes] = ['', '']
  for (const large of [4, 5, 6, 7]) {
    const step = CELL * 2 ** (least + large)
    const [columns, rows] = around(step)
    for (const i of columns)
      for (const j of rows) {
        const luck = chance(i + (least + large) / 2, j)
        if (luck > 0.42) continue
        const at = seen([(i + chance(i, j + 0.3)) * step, (j + chance(j, i + 0.7)) * step])
        const shape = patch(at, step * (0.16 + 0.2 * chance(j, i)), i * 7 + j * 13 + least + large)
        if (luck < 0.06) lakes += shape
        else woods += shape
      }
  }

  const every = 4 * 2 ** least
  const lines = linesAcross(corner, size, 2 * every).map(all => all.filter(line => line % every === 0))
  const draw = (points: Pixel[]) => `M${points.map(point => seen(point).map(round).join(' ')).join('L')}`
  const roadsOf = (large: number) => {
    const [is, js] = lines.map(all => [...new Set(all.map(line => mainRoadNear(line, large)))])
    const [allI, allJ] = lines
    return [...is.map(i => allJ.map(j => crossing(i, j))), ...js.map(j => allI.map(i => crossing(i, j)))]
      .map(draw)
      .join('')
  }

  const near = cities
    .map(city => ({ ...city, at: seen(city.at) }))
    .filter(({ at }) => min(...at) > -size && max(...at) < 2 * size)
  const towns = near.map(({ at, seed }) => patch(at, 6000 + 6000 * chance(seed, 1), seed)).join('')
  const names = near
    // there is no room for all of them
    .filter((_, at) => zoom > 5 || at % 4 ** (6 - zoom) === 0)
    .map(({ name, at }) => `<text x="${round(at[0])}" y="${round(at[1])}">${name}</text>`)
    .join('')

  const [narrow, wide] = [roadsOf(least), roadsOf(least + 2)]
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}" width="256" height="256">
<path fill="#f1f3f6" d="M0 0h${size}v${size}H0z"/><path fill="#e2e5ec" d="${towns}"/><path fill="#d5efd9" d="${woods}"/><path fill="#b9dcf6" d="${lakes}"/>
<g fill="none" stroke-linejoin="round"><path stroke="#fff" stroke-width="${1.6 * scale}" d="${narrow}"/>
<path stroke="#f3d68f" stroke-width="${2.8 * scale}" d="${wide}"/><path stroke="#ffedc2" stroke-width="${1.8 * scale}" d="${wide}"/></g>
<g font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="${12 * scale}" text-anchor="middle" fill="#4b5160" stroke="#fff" stroke-width="${2.5 * scale}" stroke-linejoin="round" paint-order="stroke">${names}</g></svg>`
}
