#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "metagame/records/clans/clan_rankings.h"
#include "metagame/records/game_data/clan.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace ui {
class Meter;
class RewardTile;
}  // namespace ui

// A chest that the clan's level opens, and that each member earns by what he does for the clan.
class LegionChestItem final : public ui::Cell {
 public:
  using ClanChestLevel = HandlerResponses::Metagame::ClanChestLevel;
  using PlayerContribution = HandlerResponses::Clans::PlayerContribution;

  enum class State { Locked, Earning, CanReceive, Received };
  static State StateOf(const ClanChestLevel& chest, const PlayerContribution& own, int clanLevel);
  // The highest level that the player has reached or received; 0 for none.
  static int LastReached(std::span<const ClanChestLevel> chests, const PlayerContribution& own);

  Event<int> ReceiveChestClickAction;  // With the chest's level.
  Event<> GoToClicked;

  void Setup(const ClanChestLevel& chest, const PlayerContribution& own, int clanLevel,
             int lastReached);
  void ReceiveChest() { ReceiveChestClickAction.Raise(_chestLevel); }

 private:
  void Defaults() override { _rewards.resize(4); }
  void Wire(Wiring& w) override;
  void ShowRewards(const ClanChestLevel& chest);

  int _chestLevel = 0;

  Ref<Text> _title, _clanLevelText;
  Ref<Image> _chestIcon, _face;
  Ref<ui::Meter> _progress;
  std::vector<Ref<ui::RewardTile>> _rewards;
  Ref<Button> _receiveButton, _gotoButton;
  Ref<SceneObject> _received, _locked, _nextTip;
  LocalizationKey _titleKey = "clanBuilding.chest", _clanLevelKey = "clanBuilding.needsLevel";
  FIELDS_AND(ListCell, _title, _clanLevelText, _chestIcon, _face, _progress, _rewards,
             _receiveButton, _gotoButton, _received, _locked, _nextTip, _titleKey, _clanLevelKey)
};
