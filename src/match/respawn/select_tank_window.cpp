/*
 * Runs the choice of a tank before the match and after a death. Show picks the mode from
 * `delayClose`, refreshes the cards, and hands over to InitStart or InitRespawn. A choice by
 * touch, by the rotation or by the room goes through ItemSelected, which marks the card and asks
 * GameHud for the tank; ShowSlots only marks what is already so. After a death, OnFrame counts
 * down and locks the cards for the last second. FollowRoom may replace the window's own reckoning
 * of the rests at any time, even before the window opens.
 */
#include "match/respawn/select_tank_window.h"

#include "app/menu_flags.h"
#include "app/requests/tutorial_records.h"
#include "app/session.h"
#include "battle/audio/battle_audio.h"
#include "battle/battle_host.h"
#include "battle/modes/tank_rotation.h"
#include "battle/records/tank_rests.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/tutorial.h"
#include "data/gear/skill_data.h"
#include "data/missions/new_mission_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "match/hud/game_hud.h"
#include "match/respawn/score_screen_ammo_selector.h"
#include "match/respawn/select_tank_item.h"
#include "match/respawn/tank_availability.h"
#include "match/respawn/tank_briefing.h"
#include "match/scores/loot_line.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SelectTankWindow);

// For how long the window ignores touches. It opens while the player's fingers are still driving
// and firing.
static constexpr float kDeafSeconds = 0.4f;

void SelectTankWindow::Defaults() { _tankItemLists.resize(User::Profile::EquippedTanksCount); }

void SelectTankWindow::Wire(Wiring& w) {
  for (const Ref<SelectTankItem>& item : _tankItemLists) {
    if (!item) continue;
    w.On(item->Chosen, &SelectTankWindow::ItemSelected);
    w.On(item->ResetWanted, &SelectTankWindow::OnPackPurchaseRequest);
  }
  w.Click(_respawnButton, &SelectTankWindow::TryInstantRespawn);
  w.Click(_startTankButton, &SelectTankWindow::SetStartTank);
  w.Click(_acticeScroeButton, [] { GameHud::Find()->ActiveOrClose(); });
  w.StartsHidden(_attributesInfoWindow, _resetCDLoading, _BattleFieldTutorialStepOne, _lootGo,
                 _freerespawnCost, _ammoSale);
}

SelectTankItem* SelectTankWindow::Selected() const { return _currentSelected.Get(); }
LootLine& SelectTankWindow::Loot() const { return *_lootGo; }
ScoreScreenAmmoSelector& SelectTankWindow::AmmoSale() const { return *_ammoSale; }

void SelectTankWindow::Setup(TankController& controller) {
  // An id left from an earlier battle would make IsDestroyed point at a tank that has not died in
  // this one.
  Service<Settings>().DeleteKey(CURRENT_DEAD_TANK_ID);
  _ammoSale->Setup(controller);
  controller.TankBodyInitAction.Bind(this, &SelectTankWindow::TryExecuteCommand);
  // The room's slot holds for one death. If it outlived the respawn, ChooseNextTank would follow
  // the old answer at the next death.
  controller.EventRespawn.Bind(this, &SelectTankWindow::ForgetSlotByRoom);
  Service<TankNetwork::TankRestNews>().Arrived.Bind(this, &SelectTankWindow::FollowRoom);
  App::UserProfile().HardCurrencyChanged.Bind(this, &SelectTankWindow::UpdateHardCurrency);
  // If several packs have this category, the last one in the catalogue is kept.
  for (const Def<PackItemData>& pack : Catalogue::Current().packs) {
    if (pack->Category() == PackCategory::ResetCD) _resetCDPack = pack;
  }
}

void SelectTankWindow::LocalPlayerInitTank() {
  if (ActiveSelf() && !_isDie) ShowSlots();
  TryExecuteCommand();  // The first body may have been made before the window listened.
}

void SelectTankWindow::Show(float delayClose) {
  // Worked out before `_isDie` is overwritten, so that going from the death view to the start view
  // counts as fresh too. A repeated call while the start view is open leaves the cards and the
  // mark as they are.
  const bool fresh = !ActiveSelf() || _isDie || delayClose > 0;
  _isDie = delayClose > 0;
  SetActive(true);
  if (fresh) ShowSlots();
  // Has to follow ShowSlots, which sets `_currentSelected` on the first showing.
  _attributesInfoWindow->SetActive(!_isDie && _currentSelected);
  _respawnSecondsParent->SetActive(_isDie);
  _respawnActions->SetActive(_isDie);
  if (!_isDie) _ammoSale->SetActive(false);
  _troopLine->SetActive(!_isDie && EquiptTankCount() > 1);
  _isDie ? InitRespawn(delayClose) : InitStart();

  auto& controls = Object().GetOrAddComponent<CanvasGroup>();
  controls.SetInteractable(!_isDie);
  if (_isDie) Invoke("Listen", kDeafSeconds, [&controls] { controls.SetInteractable(true); });

  // Stays last, because marking a card in the calls above goes through ShowSkill, which turns the
  // hint's panel off.
  const auto& first = _tankItemLists.front()->Tank();
  if (first && first->EquippedTechSkill() && !App::GetTutorialsDate(TutorialType::BattleField, 1))
    ShowSkillHint("BattleFieldTutorialStepOne");
}

void SelectTankWindow::Hide() {
  // The exchange is reached only while the window is active, and it clears the flag, so hiding the
  // window twice reports the end of the lesson once.
  if (ActiveSelf() && std::exchange(_teachesSwitching, false))
    Analytics::FinishGameModelNewTutorial();
  // Requests that still wait for a body are dropped with the window, or they would be carried out
  // after it has closed.
  _startTankWithNextBody = _respawnWithNextBody = canClickRespwanButton = false;
  _BattleFieldTutorialStepOne->SetActive(false);
  SetActive(false);
}

// The tank that is driven counts as chosen; until it has come, the one that is equipped.
void SelectTankWindow::ShowSlots() {
  const GameHud& hud = *GameHud::Find();
  SelectTankItem* current = nullptr;
  for (int slot = 0; const Ref<SelectTankItem>& item : _tankItemLists) {
    item->ShowSlot(slot);
    const bool equipped = slot++ == App::UserProfile().EquippedTankIndex();
    // The equipped tank is taken only while nothing else is found, but the driven one replaces
    // whatever was found before. With slot 0 equipped and slot 2 driven, `current` goes from 0 to
    // 2; with slot 0 driven and slot 2 equipped, it stays at 0.
    if (item->Tank() &&
        (hud.CurrentSelectionTank(item->Tank()->UniqueId()) || (equipped && !current)))
      current = item.Get();
  }
  // If no slot fits, the former choice stays marked.
  if (current) Mark(*current);
}

void SelectTankWindow::ItemSelected(SelectTankItem& item) {
  if (!item.Tank()) return;
  GameHud& hud = *GameHud::Find();
  // The player may change his mind before the room has given him the tank that he chose first.
  const bool changes =
      _currentSelected != Ref(&item) || !hud.CurrentSelectionTank(item.Tank()->UniqueId());
  item.HideHighlight();
  // `changes` must be known by now: Mark overwrites `_currentSelected`, and the comparison with it
  // would then find no difference.
  Mark(item);
  if (!App::IsLoading()) hud.Audio().PlayUiTankSelectSound();
  const bool equipped = item.Tank() == App::UserProfile().EquippedTank();
  // Going back to the equipped tank has its own call; any other tank is asked for by its slot.
  if (changes) equipped ? hud.TryChangeEquippedTank() : hud.SwitchTank(item.CurrentTankIndex());
  hud.ShowChosenTank();
}

void SelectTankWindow::SetStartTank() {
  SelectTankItem& first = *_tankItemLists.front();
  // The tier limit of the team match is not part of this check; InitStart looks at it separately.
  if (!TankAvailability::IsAvailable(first.Tank().get()) || !first.IsUsable()) return;
  // Before the first body there is nothing to switch yet, so the wish is only noted, and
  // TryExecuteCommand picks it up later.
  if (hasExecuteFirstCommand)
    ItemSelected(first);
  else
    _startTankWithNextBody = true;
}

int SelectTankWindow::EquiptTankCount() { return App::UserProfile().EquippedTankCount(); }

void SelectTankWindow::InitTankAttributesInfo(const TankItem& tank) {
  _attributesInfoWindow->ShowSkill(tank);
}

// Changes only what the window shows and asks the room for nothing. The slot must hold a tank, as
// it is dereferenced here; both callers make sure of that first.
void SelectTankWindow::Mark(SelectTankItem& item) {
  _currentSelected = &item;
  for (const Ref<SelectTankItem>& each : _tankItemLists)
    each->ToggleChanged(each == _currentSelected);
  _attributesInfoWindow->SetupTankAlone(*item.Tank());
  InitTankAttributesInfo(*item.Tank());
  // The button leads to the first slot, so it is dead while that slot is the chosen one (index 0)
  // or its tank can't be used.
  _startTankButton->SetInteractable(item.CurrentTankIndex() > 0 &&
                                    _tankItemLists.front()->IsUsable());
  ShowSkill(*item.Tank());
}

void SelectTankWindow::ShowSkill(const TankItem& tank) {
  const Def<SkillData> skill = tank.EquippedTechSkill();
  _skillImage->SetSprite(skill ? skill->Thumbnail() : ui::Theme::Icon("tech"));
  _skillImage->SetColor(skill ? Color() : ui::Theme::kSteel);
  _skillText->SetText(skill ? skill->Title() : _noSkillNameKey.GetLocalized());
  // Clears the hint that belonged to the tank marked before; a tank without a skill must not keep
  // it.
  _BattleFieldTutorialStepOne->SetActive(false);
  if (skill) ShowSkillHint("ShowTechTutorialFirstAtSwitchTank");
}

// `once` names the hint. It is recorded as soon as it appears, not when the player has dealt with
// it. Both hints use the same panel.
void SelectTankWindow::ShowSkillHint(std::string_view once) {
  if (!App::IsEnableTutorial(once)) return;
  App::RecordTutorialDate(once);
  _BattleFieldTutorialStepOne->SetActive(true);
}

void SelectTankWindow::InitStart() {
  _tankCount->SetText(_tankCountKey.GetLocalized(EquiptTankCount()));
  _lootGo->SetActive(false);
  // This block runs at the first start view only; later calls find the flag cleared.
  if (std::exchange(startNewMissions, false)) {
    const User::LocalProfile& player = App::UserProfile();
    if (player.Stats().Battles == 0) Analytics::NewTutorialBattleStep2();
    if (Session().OfflineMode()) Analytics::MetagameTutorial14();
    BattleHost::Current().UpDateNewMissionProgress(NewMissionType::NEWEQUIPTANKBATTLE,
                                                   player.EquippedTankCount());
    _teachesSwitching =
        player.EquippedTankCount() > 1 && !App::GetTutorialsDate(TutorialType::BattleSwitchTank, 1);
    // Recorded at the start of the lesson, yet `_teachesSwitching` stays set until Hide, so
    // showing the window again repeats the highlight.
    if (_teachesSwitching) App::RecordTutorialStepDateResponse(TutorialType::BattleSwitchTank, 1);
  }
  if (_teachesSwitching) TeachSwitching();

  const auto admitted = [](const Ref<SelectTankItem>& item) {
    return item->Tank() && !TankAvailability::TeamMatchModeLockedByTier(item->Tank()->Tier());
  };
  // A chosen tank of the wrong tier is exchanged for the first one that fits. With a limit of tier
  // 8 and tanks of tiers 7, 8 and 8, the choice moves from slot 0 to slot 1. If none fits, it
  // stays where it is.
  if (!_currentSelected || admitted(_currentSelected) || !Session().LocalController()) return;
  const auto other = std::ranges::find_if(_tankItemLists, admitted);
  if (other != _tankItemLists.end()) ItemSelected(**other);
}

void SelectTankWindow::TeachSwitching() {
  // Slot 1 may be empty though two tanks are equipped, so slot 2 is the second try. No highlight
  // is given if that is empty too or is already chosen.
  const Ref<SelectTankItem>& other = _tankItemLists[_tankItemLists[1]->Tank() ? 1 : 2];
  if (other->Tank() && other != _currentSelected) other->ShowHighlight();
}

void SelectTankWindow::InitRespawn(float seconds) {
  _timeLeft = seconds;
  // OnFrame never computes less than 1, so 0 differs from its first result and the first number is
  // shown at once.
  _countDown = 0;
  canClickRespwanButton = true;
  if (_currentSelected) ChooseNextTank();
  ComputeTankReSpwanCost();
  UpdateRespawnInfo();
  UpdateHardCurrency();
  _ammoSale->SetActive(App::UserProfile().UnlockedAmmoFilterVIP() && !Session().IsBountyWarMode() &&
                       !Session().OfflineMode());
  _ammoSale->Refresh();
}

void SelectTankWindow::ChooseNextTank() {
  // FollowRoom has already put the room's rests on the cards, so nothing is reckoned here.
  if (_slotByRoom) return ItemSelected(*_slotByRoom);
  std::vector<RotationSlot> slots;
  for (const auto& item : _tankItemLists)
    slots.push_back({item->IsUsable(), item->CurrentRoundCount()});
  const int next =
      NextTankSlot(slots, _currentSelected->CurrentTankIndex(), IsDestroyed(*_currentSelected),
                   Session().EquippedAvailableTankCountInBattle());
  // `slots` was filled in the order of the list but is read by CurrentTankIndex, so each card's
  // index must equal its place in the list. ShowSlots sees to that.
  for (const auto& item : _tankItemLists) item->SetRound(slots[item->CurrentTankIndex()].rest);
  ItemSelected(*_tankItemLists[next]);
}

// If the room's count of the rests differs from the window's own, the room's counts.
void SelectTankWindow::FollowRoom(const TankNetwork::TankRests& told) {
  // Cleared first, so that a message whose `nextSlot` matches no card leaves no older answer
  // behind.
  _slotByRoom = nullptr;
  // The shorter list sets the end; cards beyond the told rests keep their count.
  for (size_t slot = 0; slot < std::min(told.rests.size(), _tankItemLists.size()); ++slot) {
    _tankItemLists[slot]->SetRound(told.rests[slot]);
    if (std::cmp_equal(slot, told.nextSlot)) _slotByRoom = _tankItemLists[slot];
  }
  GameHud::Find()->RespwanCount = told.instantRespawns;
  // The message may come before the window opens for this death. The slot is then kept for
  // ChooseNextTank.
  if (!ActiveSelf() || !_isDie) return;
  // A choice that needs no rest is left to the player; only a resting tank is replaced.
  if (_slotByRoom && _currentSelected && _currentSelected->CurrentRoundCount() > 0)
    ItemSelected(*_slotByRoom);
  ComputeTankReSpwanCost();
  UpdateRespawnInfo();
}

bool SelectTankWindow::IsDestroyed(const SelectTankItem& item) const {
  const std::string stored = Service<Settings>().GetString(CURRENT_DEAD_TANK_ID);
  return item.Tank() && item.Tank()->UniqueId() == UniqueId::ParseOrEmpty(stored);
}

void SelectTankWindow::OnFrame() {
  if (!_isDie) return;
  _timeLeft -= Time::DeltaTime();
  // The window may open just before a full second, which would give two ticks in a row. Such a
  // short rest is skipped.
  constexpr float kSliver = 0.15f;
  // With 4.1 seconds left this gives 4, as 3.95 is rounded up, where plain rounding would show 5
  // for a tenth of a second. The lower bound keeps 1 on display until the window closes, even if
  // the time runs below zero.
  const int seconds = std::max(CeilToInt(_timeLeft - kSliver), 1);
  // Goes on only when the number changes, so the sound plays once for each number and the lock
  // below is set once.
  if (std::exchange(_countDown, seconds) == seconds) return;
  _respawnSeconds->SetText(std::to_string(seconds));
  GameHud::Find()->Audio().PlayCountdownTime();
  if (seconds > 1) return;
  // No further choice is possible: the room might get it only after the respawn.
  for (const auto& item : _tankItemLists) item->Lock();
  canClickRespwanButton = false;
  UpdateRespawnInfo();
}

void SelectTankWindow::SetActiveScoreIcon(bool scoresShown) { _lootGo->SetActive(!scoresShown); }
