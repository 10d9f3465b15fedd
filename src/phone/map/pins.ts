import { divIcon, marker as markerAt, type Map as LeafletMap } from 'leaflet'
import { spreadLabels, type Box } from './labels'
import type { MapMarker } from './records'

const part = (className: string, textContent = '') => Object.assign(document.createElement('span'), { className, textContent })

/** Creates a marker's elements: the dot, the label, and the line between them. */
export function pinFor(marker: MapMarker) {
  const { content, fontSize, color, bgColor, borderRadius, padding } = marker.label
  const [thread, dot, label] = [part('thread'), part('dot'), part('label', content)]
  Object.assign(label.style, {
    color,
    background: bgColor,
    fontSize: `${fontSize}px`,
    borderRadius: `${borderRadius}px`,
    padding: `${padding}px`,
  })
  const html = part('map-pin')
  html.append(thread, dot, label)
  const icon = divIcon({ html, className: '', iconSize: [marker.width, marker.height] })
  // Otherwise the map would move when a tap focuses the marker.
  const layer = markerAt([marker.latitude, marker.longitude], { icon, autoPanOnFocus: false })
  return { marker, layer, label, thread }
}

export type Pin = ReturnType<typeof pinFor>

/** Moves the labels so that none covers another at the present zoom. Labels of earlier pins stay closer to their pins. */
export function arrangeLabels(map: LeafletMap, pins: Pin[]) {
  const dots = pins.map(({ layer, marker: { width, height } }): Box => ({ ...map.project(layer.getLatLng()).round(), width, height }))
  const wanted = pins.map(({ label: { offsetWidth: width, offsetHeight: height }, marker: { label } }, index): Box => {
    const { x, y } = dots[index]!
    return { x: x + label.offset.x, y: y + label.offset.y - height / 2, width, height }
  })
  for (const [index, box] of spreadLabels(wanted, dots).entries()) {
    const { label, thread } = pins[index]!
    const [x, y] = [box.x - dots[index]!.x, box.y - dots[index]!.y]
    label.style.transform = `translate(${Math.round(x - box.width / 2)}px, ${Math.round(y - box.height / 2)}px)`
    Object.assign(thread.style, { width: `${Math.hypot(x, y)}px`, transform: `rotate(${Math.atan2(y, x)}rad)` })
  }
}
