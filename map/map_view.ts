// Draws the ground, the plots, the boundary under way and the user; knows nothing of what they mean.
import 'ol/ol.css';
import Feature from 'ol/Feature.js';
import Circle from 'ol/geom/Circle.js';
import type Geometry from 'ol/geom/Geometry.js';
import LineString from 'ol/geom/LineString.js';
import MultiPoint from 'ol/geom/MultiPoint.js';
import Point from 'ol/geom/Point.js';
import Polygon from 'ol/geom/Polygon.js';
import { defaults } from 'ol/interaction/defaults.js';
import TileLayer from 'ol/layer/Tile.js';
import VectorLayer from 'ol/layer/Vector.js';
import OlMap from 'ol/Map.js';
import { fromLonLat, getPointResolution, toLonLat } from 'ol/proj.js';
import VectorSource from 'ol/source/Vector.js';
import CircleStyle from 'ol/style/Circle.js';
import Fill from 'ol/style/Fill.js';
import Stroke from 'ol/style/Stroke.js';
import Style from 'ol/style/Style.js';
import Text from 'ol/style/Text.js';
import View from 'ol/View.js';
import { NumExt } from '@/utils/num_ext';
import { rounded } from './boundary';
import type { Corner, Plot } from './plots';
import type { Ground } from './tiles';

const outlined = (colour: string, inside: string) =>
  new Style({
    stroke: new Stroke({ color: colour, width: NumExt.scale(2.5) }),
    fill: new Fill({ color: inside }),
  });

const dot = (colour: string, radius: number) =>
  new Style({
    image: new CircleStyle({
      radius: NumExt.scale(radius),
      fill: new Fill({ color: colour }),
      stroke: new Stroke({ color: '#fff', width: NumExt.scale(2) }),
    }),
  });

const makeStyles = () => ({
  own: outlined('#31d493', '#31d49340'),
  chosen: outlined('#ffd21f', '#ffd21f40'),
  insured: outlined('#fff', '#ffffff26'),
  boundary: outlined('#ff8a00', '#ff8a0033'),
  corner: dot('#ff8a00', 6),
  user: dot('#2f7cf6', 8),
  reach: new Style({ fill: new Fill({ color: '#2f7cf626' }) }),
});

/** Thousands of plots seen from afar go without names, which would only hide them; in metres per pixel. */
const readable = 2.5;

const labelOf = ({ name, area }: Plot) =>
  new Text({
    text: `${name}\n${area}亩`,
    font: `${NumExt.scale(12)}px sans-serif`,
    // Also wider than its plot.
    overflow: true,
    fill: new Fill({ color: '#fff' }),
    stroke: new Stroke({ color: '#0009', width: NumExt.scale(3) }),
  });

const layer = (declutter = false) =>
  new VectorLayer({ source: new VectorSource<Feature<Geometry>>(), declutter });

/** Puts features in the place of those of a layer. */
function show(target: ReturnType<typeof layer>, features: Feature<Geometry>[]): void {
  target.getSource()!.clear(true);
  target.getSource()!.addFeatures(features);
}

function styled(shape: Geometry, style: Style): Feature<Geometry> {
  const feature = new Feature(shape);
  feature.setStyle(style);
  return feature;
}

export class MapView {
  private readonly styles = makeStyles();
  private readonly view = new View({ maxZoom: 20 });
  private readonly plots = layer(true);
  private readonly drawing = layer();
  private readonly position = layer();
  private readonly map: OlMap;

  constructor({ source, minZoom, centre }: Ground, onTap: (place: Corner, plot?: string) => void) {
    // A layer shows above its least zoom, not at it.
    const ground = new TileLayer({ source, minZoom: minZoom - 1 });
    this.map = new OlMap({
      controls: [],
      interactions: defaults({
        altShiftDragRotate: false,
        pinchRotate: false,
        doubleClickZoom: false,
      }),
      view: this.view,
      layers: [ground, this.plots, this.position, this.drawing],
    });
    this.map.on('click', ({ coordinate, pixel }) => {
      if (!this.hasCentre) return;
      const hit = this.map.forEachFeatureAtPixel(pixel, (feature) => feature.getId(), {
        layerFilter: (tapped) => tapped === this.plots,
        hitTolerance: NumExt.scale(8),
      });
      onTap(rounded(toLonLat(coordinate)), hit as string | undefined);
    });
    if (centre) this.centreOn(centre, 15);
  }

  attach(element: HTMLElement | null): void {
    this.map.setTarget(element ?? undefined);
  }

  showPlots(plots: Plot[], insured: Plot[], chosen?: Plot): void {
    const { own, chosen: yellow, insured: white } = this.styles;
    const draw = (plot: Plot, style: Style) => {
      const area = new Polygon(plot.bounds.coordinates).transform('EPSG:4326', 'EPSG:3857');
      const name = new Style({ text: labelOf(plot) });
      const feature = new Feature<Geometry>(area);
      feature.setStyle((_, resolution) => (resolution < readable ? [style, name] : style));
      return feature;
    };
    const features = plots.map((plot) => {
      const feature = draw(plot, plot === chosen ? yellow : own);
      feature.setId(plot.code);
      return feature;
    });
    show(this.plots, [...insured.map((plot) => draw(plot, white)), ...features]);
  }

  showBoundary(corners: Corner[]): void {
    const points = corners.map((place) => fromLonLat(place));
    const shape = points.length < 3 ? new LineString(points) : new Polygon([points]);
    const { boundary, corner } = this.styles;
    show(
      this.drawing,
      points.length > 0 ? [styled(shape, boundary), styled(new MultiPoint(points), corner)] : [],
    );
  }

  /** Where the user is, give or take so many metres; nowhere while that isn't known. */
  showUser(place?: Corner, accuracy = 0): void {
    if (!place) return void show(this.position, []);
    const point = fromLonLat(place);
    const reach = new Circle(point, accuracy / getPointResolution('EPSG:3857', 1, point));
    const { reach: around, user } = this.styles;
    show(this.position, [styled(reach, around), styled(new Point(point), user)]);
  }

  /** Until it has a centre the map shows nothing and loads no picture. */
  get hasCentre(): boolean {
    return this.view.getCenter() !== undefined;
  }

  /** Shows a place from near enough. */
  centreOn(place: Corner, leastZoom = 17): void {
    const center = fromLonLat(place);
    const zoom = Math.max(this.view.getZoom() ?? 0, leastZoom);
    if (this.hasCentre) this.view.animate({ center, zoom, duration: 300 });
    else {
      this.view.setCenter(center);
      this.view.setZoom(zoom);
    }
  }

  centreOnPlots(): void {
    // They may be here before the map has its place on the screen.
    if (!this.map.getSize()) return void this.map.once('change:size', () => this.centreOnPlots());
    const padding = [60, 40, 180, 40].map((size) => NumExt.scale(size));
    this.view.fit(this.plots.getSource()!.getExtent()!, { padding, maxZoom: 18 });
  }
}
