import { ClipBox, SceneNode, Scroller } from '#src/engine';
import { fClass, mscreen } from '#src/framework';
import type { SecretSpaceLevelUIGui } from '#src/gen/gui/SecretSpace';

/** Lets the player drag the level map up and down: a finger moves an invisible strip behind it, and the map follows. */
@fClass('SecretSpaceContentMoveModel')
export class SecretSpaceLevelMoveModel {
  constructor(level: SecretSpaceLevelUIGui, onUpdate?: () => void) {
    const [surface, view, strip] = [new SceneNode('moveScrollView'), new SceneNode('view'), new SceneNode('content')];
    for (const node of [surface, view, strip]) node.setAnchor(0, 0);
    for (const node of [surface, view]) node.setSize(mscreen.designSize.width, mscreen.stageSize.height);
    strip.setSize(level.width, level.height);
    surface.setPosition(0, -level.height);
    view.addComponent(ClipBox);
    view.addChild(strip);
    surface.addChild(view);
    level.container.insertChild(surface, 0);

    const scroller = surface.addComponent(Scroller);
    scroller.content = strip;
    scroller.horizontal = scroller.inertia = scroller.elastic = false;
    strip.setPosition(0, 0);
    strip.on('position', () => {
      level.m_content.y = -strip.y; // the nodes' y points up
      onUpdate?.();
    });
  }
}
