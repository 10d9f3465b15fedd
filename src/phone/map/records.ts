/** All lengths are in pixels. */
export interface MapLabel {
  content: string
  fontSize: number
  color: string
  bgColor: string
  borderRadius: number
  padding: number
  /** Distance from the marker's point to the middle of the label's lower edge. */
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

/** The file with a map's coastlines as polygons, and the area that it covers, in degrees. */
export interface Land {
  south: number
  west: number
  north: number
  east: number
  coasts: [lat: number, lng: number][][]
}
