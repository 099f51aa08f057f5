// The rows with which the missions page shows the clan's weekly mission.
#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "ui/widget.h"

struct ClanMissionUIData;
struct PlayerClanMember;

// The mission with its level, its progress and its reward.
class ClanMissionListItem final : public ui::Widget {
 public:
  // Queues the new state. `Animate` plays the way to it.
  void Setup(const ClanMissionUIData& data);
  void Animate();

  Ref<Button> InfoButton;
  FIELDS(InfoButton)
};

// What one member has done for it.
class ClanMissionContributionItem final : public ui::Cell {
 public:
  void Setup(int position, const PlayerClanMember& member, bool canContribute);
};
