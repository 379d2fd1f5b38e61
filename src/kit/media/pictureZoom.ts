/** Place and size of a picture under the fingers. */
export class PictureZoom {
  x = 0
  y = 0
  scale = 1
  /** The scale stays between these. */
  private readonly least: number
  private readonly most: number
  private start = { x: 0, y: 0, scale: 1 }
  /** What the last double tap chose. */
  private chosen = 1

  constructor(least = 0.7, most = 3) {
    this.least = least
    this.most = most
  }

  get transform() {
    return `translate(${this.x}px, ${this.y}px) scale(${this.scale})`
  }

  /** `travel`: since the fingers came down. */
  pan(travelX: number, travelY: number) {
    this.x = this.start.x + travelX
    this.y = this.start.y + travelY
  }
  startPinch() {
    this.start.scale = this.scale
  }
  /** `factor`: since the pinch began. */
  pinch(factor: number) {
    const scale = this.start.scale * factor
    if (scale > this.least && scale < this.most) this.scale = scale
  }
  /** To the nearer of 1 and 2, and from there to the other. */
  doubleTap() {
    const nearer = this.scale < 1.5 ? 1 : 2
    this.chosen = this.scale === nearer ? 3 - this.chosen : nearer
    this.scale = this.chosen
  }
  /** The fingers are lifted: the next gesture goes on from here. */
  end() {
    this.start.x = this.x
    this.start.y = this.y
  }
}
