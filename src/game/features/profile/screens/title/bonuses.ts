import type { Row } from '#src/game/config/GameCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';

/** Writes the attribute bonuses of a title, one a field. */
export function writeBonuses({ AttributeAdd }: Row<'title_config'>, ...fields: { text: string }[]): void {
  fields.forEach((field, i) => {
    const [id, value] = AttributeAdd[i] ?? [];
    field.text = id ? `${RoleCfg.getRoleFightPower(id)?.PropertyName}: +${value}` : '';
  });
}
