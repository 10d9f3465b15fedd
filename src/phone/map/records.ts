/** Lengths are pixels. */
export interface MapLabel {
  content: string
  fontSize: number
  color: string
  bgColor: string
  borderRadius: number
  padding: number
  /** From the marker's point to the middle of the label's lower edge. */
  offset: { x: number; y: number }
}

export interface MapMarker {
  id: number
  latitude: number
  longitude: number
  width: number
  height: number
  label: MapLabel
}

/** The ground of a map: the frame that it fills, in degrees, and the closed coastlines within it. */
export interface Land {
  south: number
  west: number
  north: number
  east: number
  coasts: [lat: number, lng: number][][]
}
