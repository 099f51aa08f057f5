/*
 * Declares the clan's news panel together with static checks that can be asked without a panel.
 * Each refresh method sets the visibility of its own items, and RefreshEmptyPanel draws its
 * conclusion from the result.
 */
#pragma once

#include <optional>
#include <vector>

#include "metagame/records/clans/clan.h"
#include "metagame/records/clans/clan_missions.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class BuyClanItemInfoContent;

// What is new in the clan: the war, a chest to claim, the missions and the cards that were bought.
// News about missions and cards go once the player has opened their tab.
class SocialMessagePanel final : public ui::Widget {
 public:
  using ClanLogNotice = HandlerResponses::Clans::ClanLogNotice;
  using ClanMissions = HandlerResponses::ClanMissions9Palace;

  // Does nothing without a clan, so the war item then keeps its last state.
  void RefreshWarItems();
  void RefreshApplicationItem();
  void RefreshConstructionItem();
  // `result` may be null while no mission result is there; only the note about refreshed missions
  // can then appear.
  void RefreshMissionItems(const ClanMissions* result);
  void RefreshStoreItems();
  // Call it after the other refresh methods, since it shows the empty panel only if all their
  // items are hidden.
  void RefreshEmptyPanel();

  static bool HasMissionRefreshed();
  // True if a finished mission has not been seen yet; false for a null result or without a clan.
  static bool HasMissionFinished(const ClanMissions* result);
  static bool HasAllMissionFinished(const ClanMissions* result);
  static bool HasStoreRefreshed();
  static std::vector<ClanLogNotice> GetStoreItemForClan();
  // The player has seen what is new on these tabs.
  static void MissionRefreshedViewed();
  // Marks the newest purchase notice on this device.
  static void StoreItemRefreshedViewed();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Refresh();
  // After the war, `state` is empty.
  void ShowWar(const LocalizationKey& state, std::string description,
               std::optional<DateTime> until);

  // _warButtons and _warResultButtons take turns inside _warItem: the first until the war is over,
  // the second while it is being settled.
  Ref<SceneObject> _applicationItem, _warItem, _warButtons, _warResultButtons, _constructionItem,
      _missionPanel, _missionRefreshed, _missionFinished, _allMissionsFinished, _storePanel,
      _emptyPanel;
  Ref<Text> _applicationText, _warState, _warDescription, _warTime, _constructionText;
  // Filled only while _storePanel is shown.
  Ref<BuyClanItemInfoContent> _storeItems;
  Ref<Button> _toApplications, _toWar, _toResults, _toConstruction, _toMissions, _toStore;
  // The sign-up text takes a role and a name, the outcome texts take the opponent's name, and the
  // chest text takes the clan's level.
  LocalizationKey _rarticipationKey = "clans.war.signUp", _inBattleKey = "clans.war.battle",
                  _rarticipationDesKey = "clans.war.signedUp",
                  _inBattleDesKey = "clans.war.running", _warVictoryDesKey = "clans.war.won",
                  _warDefeatDesKey = "clans.war.lost", _warDrawDesKey = "clans.war.draw",
                  _constructionKey = "clans.chestReady", _applicationKey = "clans.applications";
  FIELDS(_applicationItem, _applicationText, _toApplications, _applicationKey, _warItem,
         _warButtons, _warResultButtons, _constructionItem, _missionPanel, _missionRefreshed,
         _missionFinished, _allMissionsFinished, _storePanel, _emptyPanel, _warState,
         _warDescription, _warTime, _constructionText, _storeItems, _toWar, _toResults,
         _toConstruction, _toMissions, _toStore, _rarticipationKey, _inBattleKey,
         _rarticipationDesKey, _inBattleDesKey, _warVictoryDesKey, _warDefeatDesKey, _warDrawDesKey,
         _constructionKey)
};
