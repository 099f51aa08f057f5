/*
 * Declares the page of the running war. Panels, selection marks and buttons are parallel vectors
 * indexed by Panel, and the fighters of both clans go through one bound list that fills copies of
 * a cell template. The virtual methods set up bindings once and start and stop the polling with
 * visibility.
 */
#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "social/clans/war/clan_war_member_cell.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class ClanWarFighting;
class ClanWarTiers;
namespace ui {
class ListStatus;
}

// All about the running war, a page of the clan's page: the chests to win, and the fighters of both
// clans. It asks for the score once a minute.
class ClanWarPopUpScreen final : public GameScreen::Window {
 public:
  // The values serve as indices into _panels, _selected and _panelButtons, so they must count up
  // from 0 in the order of those vectors.
  enum Panel { kRewards, kMembers };

  void Show() override;
  void SelectPanel(int index);
  void InitRewardWindow();
  void ShowPlayerClan();
  void ShowOpponentClan();
  void GoBack();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void FetchClanWarUpdates();
  void ReloadPlayersScrollView();
  void ShowKillBonuses();
  void ShowWayToSyncBattles();

  ui::BoundList<ClanWarMemberEntry> _allPlayers;

  Ref<ClanWarFighting> _fighting;
  std::vector<Ref<SceneObject>> _panels, _selected;
  std::vector<Ref<Button>> _panelButtons;
  Ref<ClanWarTiers> _clanRewardsWindow;
  Ref<ListView> _clanPlayersScroller;
  Template<ClanWarMemberCell> _clanPlayerCell;
  Ref<ui::ListStatus> _membersStatus;
  Ref<SceneObject> _loadingImage;
  // The page never calls Setup on this cell, which is why its OnStart turns it into the row of
  // column headings.
  Ref<ClanWarMemberCell> _heading;
  Ref<ClanWarBonusKillCell> _killBonus, _opponentKillBonus;
  Ref<Button> _syncBattleButton, _chatButton, _ownClanButton, _opponentButton;
  FIELDS_AND(GameScreen::Window, _fighting, _panels, _selected, _panelButtons, _clanRewardsWindow,
             _clanPlayersScroller, _clanPlayerCell, _heading, _killBonus, _opponentKillBonus,
             _membersStatus, _loadingImage, _syncBattleButton, _chatButton, _ownClanButton,
             _opponentButton)
};
