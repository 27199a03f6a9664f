import { DrawingDetail } from './DrawingDetail';
import { engine } from './engine';
import type { Painter } from './render/Painter';

/** Draws as finely as frames come in time. Whatever else depends on the level is changed by `onChange`. */
export function followPace(painter: Painter, onChange: () => void = () => {}): DrawingDetail {
  const detail = new DrawingDetail();
  painter.smooth = false;
  engine.frame.service.add(dt => {
    if (!detail.step(dt, () => engine.assets.counts.loading > 0)) return;
    painter.smooth = detail.level > 0;
    onChange();
  });
  return detail;
}
