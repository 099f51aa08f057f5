#include "social/clans/clan_mission_items.h"

#include "engine/base/pending.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ClanMissionListItem);
REGISTER_COMPONENT(ClanMissionContributionItem);

void ClanMissionListItem::Setup(const ClanMissionUIData& data) {
  engine::Pending("the clan's page");
}
void ClanMissionListItem::Animate() { engine::Pending("the clan's page"); }

void ClanMissionContributionItem::Setup(int position, const PlayerClanMember& member,
                                        bool canContribute) {
  engine::Pending("the clan's page");
}
