// Every stock effect once, to choose from: `npm run art -- sampler`. No screen plays these.
import * as fx from '../lib/effects.mjs';
import { item } from '../lib/icons.mjs';

const { loop, sprite } = fx;

export const effects = {
  'Gallery/sampler/once': () => ({
    burst: fx.burst(),
    ring: [fx.ring({ color: 'jade' }), fx.ring({ color: 'paper', brush: true, at: 0.2 })],
    sparks: [fx.sparks({ color: 'fire' }), fx.sparks({ bit: 'coin', spread: 90, gravity: 160 })],
    gather: [fx.gather({ color: 'violet' }), fx.glint({ size: 240, color: 'violet', at: 0.5 })],
    beam: fx.beam({ color: 'jade', h: 380, y: 160 }),
    sweep: [sprite(item({ name: '元宝' }), { w: 260 }), fx.sweep({ over: item({ name: '元宝' }), w: 260 })],
  }),
  'Gallery/sampler/strokes': () => ({
    slash: fx.slash({ color: 'blue' }),
    arc: fx.arc({ color: 'fire' }),
    splash: fx.splash(),
    dust: fx.dust({ size: 420, y: 60 }),
    seal: fx.seal('通关'),
    title: fx.title('恭喜获得', { w: 500, size: 72 }),
  }),
  'Gallery/sampler/lasting': () => ({
    glow: loop(2.4, fx.glow({ color: 'red' })),
    rays: loop(4, fx.rays({ size: 460 })),
    motes: loop(4, fx.motes({ w: 360 })),
    fall: loop(5, fx.fall({ w: 360, h: 400, color: '#f0a0b0', wind: -60, count: 14 })),
    flame: loop(2.4, fx.flame({ size: 220, y: 110 })),
    rim: loop(2.4, fx.rim({ w: 250, h: 84, y: -90 }), fx.rim({ round: true, color: 'q8', y: 70 })),
  }),
};
