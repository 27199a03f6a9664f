/*
 * Fills one row of a server list from its entry. Each label, state and flag is written on every
 * call, so an item shown again for another server keeps nothing of the former one.
 */
import type { ServerListItemGui } from '#src/gen/gui/Login';
import { LoginLogic } from '../LoginLogic';
import type { ServerListEntry } from '../ServerList';
import { yesNo } from '#src/game/widgets/yesNo';

/** With the id, where servers are told apart by it. */
export function showServer(item: ServerListItemGui, server: ServerListEntry, withId = false): void {
  item.m_lblName.text = server.name;
  item.m_lblDesc.text = String(server.id);
  item.m_noDescState.selectedPage = withId ? 'no' : 'yes';
  item.m_hasRoleState.selectedPage = yesNo(server.hasRole);
  item.m_iconFlag.m_flagState.selectedPage = LoginLogic.instance.getServerFlagPage(server);
}
