/** Position and scale of a picture. */
export class PictureZoom {
  x = 0
  y = 0
  scale = 1
  /** A pinch stays between these two. */
  private readonly minScale: number
  private readonly maxScale: number
  private gestureStart = { x: 0, y: 0, scale: 1 }
  /** The scale that the last double tap chose. */
  private doubleTapScale = 1

  constructor(minScale = 0.7, maxScale = 3) {
    this.minScale = minScale
    this.maxScale = maxScale
  }

  get transform() {
    return `translate(${this.x}px, ${this.y}px) scale(${this.scale})`
  }

  /** Moves the picture as far as the fingers have moved. */
  pan(travelX: number, travelY: number) {
    this.x = this.gestureStart.x + travelX
    this.y = this.gestureStart.y + travelY
  }
  startPinch() {
    this.gestureStart.scale = this.scale
  }
  /** `factor`: the fingers' distance, divided by that at the start. */
  pinch(factor: number) {
    const scale = this.gestureStart.scale * factor
    if (scale > this.minScale && scale < this.maxScale) this.scale = scale
  }
  /** Sets the scale to the nearer of 1 and 2, or from there to the other. */
  doubleTap() {
    const nearerScale = this.scale < 1.5 ? 1 : 2
    this.doubleTapScale = this.scale === nearerScale ? 3 - this.doubleTapScale : nearerScale
    this.scale = this.doubleTapScale
  }
  /** All fingers are lifted: the next gesture begins from this position. */
  end() {
    this.gestureStart.x = this.x
    this.gestureStart.y = this.y
  }
}
