/*
 * Offers the servers of one zone at a time, beside a short list of recommended ones. update fills
 * everything and selects the first zone, a tap on a zone runs showZone, and a tap on a server
 * stores it in LoginLogic and goes back to LoginEnterModule. The renderers read servers and
 * advised by index, so these arrays have to be replaced before numItems is set.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { ChooseServerGui, type ServerListItemGui } from '#src/gen/gui/Login';
import { type UiList } from '#src/uikit';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { LoginLogic } from '../LoginLogic';
import type { ServerListEntry } from '../ServerList';
import { showServer } from './showServer';

const MOST_ADVISED = 2;
/**
 * Each pair joins a key of the language texts to a page of the flag's controller; their order is
 * the order on screen.
 */
const FLAGS = [
  ['FULL', 'full'],
  ['NEW', 'new'],
  ['STOP', 'stop'],
] as const;

/** All servers, by zones. */
@fClass('ChooseServerModule')
export class ChooseServerModule extends CompPanelUIBase<ChooseServerGui> {
  override guiCls = ChooseServerGui;
  override binderCls = ChooseServerBinder;
  override langKey = 'LOGIN' as const;
  override defData: PanelOptions = { showBack: true, showChatBtn: false };

  protected override onClickBack(): void {
    this.dispose();
  }
}

@fClass('ChooseServerBinder')
class ChooseServerBinder extends FViewBinder<ChooseServerModule> {
  /** What the two lists show now. */
  private servers: ServerListEntry[] = [];
  private advised: ServerListEntry[] = [];

  override initViews(): void {
    const { m_listGroup, m_listAllServer, m_listAdvice, m_listFlag } = this.guiComp;
    mlist.setListScrollByCtxOutView(m_listAdvice);
    for (const list of [m_listGroup, m_listAllServer, m_listAdvice]) list.setVirtual();
    m_listGroup.itemRenderer = (i, item) => (item.title = this.zones[i]!.name);
    m_listAllServer.itemRenderer = (i, item) => showServer(item, this.servers[i]!, true);
    m_listAdvice.itemRenderer = (i, item) => showServer(item, this.advised[i]!);
    m_listFlag.itemRenderer = (i, item) => {
      const [key, page] = FLAGS[i]!;
      item.title = this.mLang.SERVER_FLAG[key];
      item.m_flag.m_flagState.selectedPage = page;
    };
  }

  override addEvents(): void {
    const { m_listGroup, m_listAllServer, m_listAdvice } = this.guiComp;
    // Takes a function and not the array, because showZone and update put new arrays in place. An
    // array passed here would stay the empty one from the start.
    const choose = (list: UiList<ServerListItemGui>, servers: () => ServerListEntry[]) =>
      list.onClickItem(i => this.choose(servers()[i]!));
    m_listGroup.onClickItem(() => this.showZone());
    choose(m_listAllServer, () => this.servers);
    choose(m_listAdvice, () => this.advised);
  }

  override updateLang(): void {
    this.guiComp.m_lblAllServerTit.text = this.mLang.SERVER_LIST;
    this.guiComp.m_lblAdviceTit.text = this.mLang.ADVICE_LIST;
  }

  override update(): void {
    const { m_listGroup, m_listAdvice, m_listFlag } = this.guiComp;
    // Missing servers are dropped before the cut, so they take up no place: from ids 5, 9 and 12
    // with 5 gone, 9 and 12 are shown.
    this.advised = this.find(LoginLogic.instance.getServer().recommond).slice(0, MOST_ADVISED);
    m_listGroup.numItems = this.zones.length;
    m_listAdvice.numItems = this.advised.length;
    m_listFlag.numItems = FLAGS.length;
    // Has to precede showZone, which reads the zone from this index.
    m_listGroup.selectedIndex = 0;
    this.showZone();
  }

  private get zones() {
    return LoginLogic.instance.getServer().zoneList;
  }

  private showZone(): void {
    const zone = this.zones[this.guiComp.m_listGroup.selectedIndex];
    // Without a selected zone, or for a zone without an entry in the map, the list is empty and
    // m_lblEmpty shows.
    this.servers = this.find((zone && LoginLogic.instance.getServer().zoneMap.get(zone.id)) ?? []);
    this.guiComp.m_listAllServer.reset();
    this.guiComp.m_listAllServer.numItems = this.servers.length;
    this.guiComp.m_lblEmpty.visible = !this.servers.length;
  }

  /** A server the account played on may be gone. */
  private find(ids: readonly number[]): ServerListEntry[] {
    const { map } = LoginLogic.instance.getServer();
    // Keeps the order of the ids; an unknown id adds nothing instead of leaving a gap the
    // renderers would fail on.
    return ids.flatMap(id => map.get(id) ?? []);
  }

  private choose(server: ServerListEntry): void {
    // Stored first, as LoginEnterModule reads the chosen server from LoginLogic when it updates.
    LoginLogic.instance.setSelServer(server);
    mmodule.hideModule(ModuleName.ChooseServerModule);
    mmodule.showGuiModule(ModuleName.LoginEnterModule);
  }
}
