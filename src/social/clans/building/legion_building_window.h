/*
 * Holds two lists filled from different sources: the chests from the clan's level data, the
 * members' rows from the server's answer. Show and OpenRankingPanel start a load through Reload,
 * and Keep takes the answer and redraws both. Which panel is open isn't stored in a field: the
 * active state of the details panel tells it, so the two panels have to be switched together.
 */
#pragma once

#include "metagame/records/clans/clan_rankings.h"
#include "platform/localization/localization_key.h"
#include "social/clans/building/legion_chest_item.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class PlayerLeaderboardItem;

// What the members build together: the clan's level, the chests that it brings each of them, and on
// a second panel who has done most for it.
class LegionBuildingWindow final : public GameScreen::Window {
 public:
  // Whether the player has a chest to claim.
  static bool HasAlert();

  void Show() override;
  void OpenRankingPanel();
  void CloseRankingPanel();
  bool InDetail() const;
  void OpenRulePopup();
  void ShowModeSeletScreen();

 private:
  using ClanChestLevel = HandlerResponses::Metagame::ClanChestLevel;
  using MemberContribution = HandlerResponses::Clans::MemberContribution;

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void Reload();
  // Also writes the player's contribution into the profile's clan, where the static HasAlert finds
  // it without a window.
  void Keep(const HandlerResponses::Clans::ClanContributionList& answer);
  void UpdateLegionInfo();
  void ShowChests();
  void ShowOwnRow();
  void ReceiveChestClickAction(int chestLevel);
  void OpenProfileWindowInternal(UniqueId publicId);

  ui::BoundList<ClanChestLevel> _chests;
  ui::BoundList<MemberContribution> _memberContributions;
  // A copy of the player's entry in the ranking, empty when he has none. Its position decides
  // whether the separate row is shown.
  std::optional<MemberContribution> _localPlayerMemberContribution;

  Ref<SceneObject> _detailsPanel, _rankingPanel, _claimClanChestLoading;
  Ref<ListView> _chestScroller, _playerScroller;
  Template<LegionChestItem> _legionChestItem;
  Template<PlayerLeaderboardItem> _legionContributionCell;
  Ref<PlayerLeaderboardItem> _localPlayerLegionContributionCell;
  Ref<Image> _levelIcon;
  Ref<ui::Meter> _levelProgres;
  Ref<Text> _levelText, _ownText;
  Ref<Button> _rankingButton, _detailsButton, _ruleButton;
  LocalizationKey _legionLevelKey = "clans.level", _ownKey = "clanBuilding.own";
  FIELDS_AND(GameScreen::Window, _detailsPanel, _rankingPanel, _claimClanChestLoading,
             _chestScroller, _playerScroller, _legionChestItem, _legionContributionCell,
             _localPlayerLegionContributionCell, _levelIcon, _levelProgres, _levelText, _ownText,
             _rankingButton, _detailsButton, _ruleButton, _legionLevelKey, _ownKey)
};
