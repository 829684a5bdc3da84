import { expect, it, vi } from 'vitest'
import type { PickedFile } from '@/platform/media'
import { newRating, uploadPictures } from './review'

vi.mock('@/shell/api/upload', () => ({
  upload: async (_: string, files: PickedFile[]) => files.map(({ name }) => name),
}))

it('keeps the pictures with their products', async () => {
  const ratings = [['a', 'b'], [], ['c']].map(names => ({
    ...newRating({} as never),
    pictures: names.map(name => ({ name }) as PickedFile),
  }))
  expect(await uploadPictures(ratings)).toEqual([['a', 'b'], [], ['c']])
})
