import { expect, test } from 'vitest'
import { PictureZoom } from './pictureZoom'

const zoomAt = (scale: number) => Object.assign(new PictureZoom(), { scale })

test.each([
  [1, [2, 1]],
  [1.2, [1, 2]],
  [1.7, [2, 1]],
  [0.8, [1, 2]],
  [2.9, [2, 1]]
])('double taps at %f give %j', (scale, expectedScales) => {
  const zoom = zoomAt(scale)
  const scales = expectedScales.map(() => (zoom.doubleTap(), zoom.scale))
  expect(scales).toEqual(expectedScales)
})

test('a pinch stops at its last size inside the bounds', () => {
  const zoom = zoomAt(2)
  zoom.startPinch()
  for (const factor of [1.2, 1.4, 1.5, 2]) zoom.pinch(factor)
  expect(zoom.scale).toBe(2.8)
  zoom.startPinch()
  for (const factor of [0.5, 0.26, 0.25, 0.1]) zoom.pinch(factor)
  expect(zoom.scale).toBeCloseTo(0.728)
})

test('a picture is moved on from where it was left', () => {
  const zoom = new PictureZoom()
  zoom.pan(-30, 10)
  zoom.pan(-40, 20)
  zoom.end()
  zoom.pan(5, 5)
  expect([zoom.x, zoom.y]).toEqual([-35, 25])
})
