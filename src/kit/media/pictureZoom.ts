/** Position and scale of a picture. */
export class PictureZoom {
  x = 0
  y = 0
  scale = 1
  /** Smallest and largest scale. */
  private readonly least: number
  private readonly most: number
  private start = { x: 0, y: 0, scale: 1 }
  /** The scale that the last double tap chose. */
  private chosen = 1

  constructor(least = 0.7, most = 3) {
    this.least = least
    this.most = most
  }

  get transform() {
    return `translate(${this.x}px, ${this.y}px) scale(${this.scale})`
  }

  /** Moves the picture as far as the fingers have moved. */
  pan(travelX: number, travelY: number) {
    this.x = this.start.x + travelX
    this.y = this.start.y + travelY
  }
  startPinch() {
    this.start.scale = this.scale
  }
  /** `factor`: the fingers' distance, divided by that at the start. */
  pinch(factor: number) {
    const scale = this.start.scale * factor
    if (scale > this.least && scale < this.most) this.scale = scale
  }
  /** Sets the scale to the nearer of 1 and 2, or from there to the other. */
  doubleTap() {
    const nearer = this.scale < 1.5 ? 1 : 2
    this.chosen = this.scale === nearer ? 3 - this.chosen : nearer
    this.scale = this.chosen
  }
  /** All fingers are lifted: the next gesture begins from this position. */
  end() {
    this.start.x = this.x
    this.start.y = this.y
  }
}
