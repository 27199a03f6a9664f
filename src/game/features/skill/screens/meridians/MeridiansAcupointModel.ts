/*
 * Draws a meridian's acupoints as a circle joined by lines, and keeps their lit state and texts. A
 * call of draw throws the old ring away and builds items first and lines second, as the lines are
 * placed from the items. Afterwards setState and showText find an item by its acupoint id and
 * ignore ids that the ring doesn't hold.
 */
import { yesNo } from '#src/game/widgets/yesNo';
import { AcupointItemGui, AcupointLineGui, type MeridiansMainGui } from '#src/gen/gui/Knight';
import { KnightMeridiansCfg } from '../../KnightMeridiansCfg';
import { mmeridiansConst } from '../../MeridiansConst';

/** From the edge of the ring's container to the middles of the acupoints. */
const MARGIN = 50;

/** The ring of a meridian's acupoints. The last acupoint, which completes the meridian, is not drawn. */
export class MeridiansAcupointModel {
  private items = new Map<number, AcupointItemGui>();
  private lines: { ends: AcupointItemGui[]; view: AcupointLineGui }[] = [];

  constructor(
    private readonly gui: MeridiansMainGui,
    private readonly onTap: (acupointId: number) => void,
  ) {}

  draw(acupoints: readonly number[]): void {
    // Of five ids four are drawn; an empty list just clears the ring.
    const ids = acupoints.slice(0, -1);
    this.gui.m_compAcupoint.removeChildren(true);
    this.gui.m_compAcupointLine.removeChildren(true);
    // Equal steps of a full turn: four acupoints stand at 0, 90, 180 and 270 degrees, the first at
    // the right.
    this.items = new Map(ids.map((id, i) => [id, this.addItem(id, (2 * Math.PI * i) / ids.length)]));
    const ring = [...this.items.values()];
    // The remainder joins the last acupoint to the first and closes the ring. A single acupoint
    // has nothing to be joined to.
    this.lines = ring.length < 2 ? [] : ring.map((from, i) => this.addLine(from, ring[(i + 1) % ring.length]!));
  }

  /** Takes an `ACUPOINT_STATUS`, and hides the acupoint's text. */
  setState(acupointId: number, status: number, animate = false): void {
    const item = this.items.get(acupointId);
    if (!item) return;
    item.m_hasActive.selectedPage = yesNo(status === mmeridiansConst.ACUPOINT_STATUS.ACTIVEED);
    if (animate) item.m_lightAnim.play();
    this.showText(acupointId, false);
    // A line is lit when both its ends are, so this has to follow the change of the item's own
    // page above.
    for (const { ends, view } of this.lines)
      view.m_isLit.selectedPage = yesNo(ends.every(end => end.m_hasActive.selectedPage === 'yes'));
  }

  showText(acupointId: number, isShown: boolean): void {
    const item = this.items.get(acupointId);
    if (!item) return;
    const isEffect =
      KnightMeridiansCfg.getAcupointCfgByAcupointId(acupointId)?.Type === mmeridiansConst.ACUPOINT_CFG_TYPE.EFFECT;
    item.m_lblTit.visible = isShown && isEffect;
    item.m_groupDesc.visible = isShown && !isEffect;
  }

  private addItem(acupointId: number, angle: number): AcupointItemGui {
    const ring = this.gui.m_compAcupoint;
    const item = ring.addChild(AcupointItemGui.createInstance());
    const row = KnightMeridiansCfg.getAcupointCfgByAcupointId(acupointId);
    // The height alone sets the radius: a container 500 high gives 250 - 50 = 200.
    const radius = ring.height / 2 - MARGIN;
    item.setXY(
      (ring.width - item.width) / 2 + Math.cos(angle) * radius,
      (ring.height - item.height) / 2 + Math.sin(angle) * radius,
    );
    item.m_lblName.text = row?.AcupointName ?? '';
    item.m_lblTit.text = item.m_lblDesc.text = row?.Des ?? '';
    item.m_lblTit.visible = item.m_groupDesc.visible = false;
    item.onClick(() => this.onTap(acupointId));
    return item;
  }

  private addLine(from: AcupointItemGui, to: AcupointItemGui) {
    const view = this.gui.m_compAcupointLine.addChild(AcupointLineGui.createInstance());
    const [dx, dy] = [to.x - from.x, to.y - from.y];
    // With the pivot at the middle of the left edge, turning and stretching leave the line's start
    // on the centre of the first acupoint.
    view.setPivot(0, 0.5);
    view.setXY(from.x + from.width / 2, from.y + (from.height - view.height) / 2);
    view.rotation = (Math.atan2(dy, dx) * 180) / Math.PI;
    // A distance of 120 and a view 60 wide give a scale of 2.
    view.scaleX = Math.hypot(dx, dy) / view.width;
    return { ends: [from, to], view };
  }
}
