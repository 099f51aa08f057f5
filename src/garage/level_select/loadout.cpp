// What the player takes into the battle: the troop, the deck and the ammunition.
#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_data.h"
#include "data/gear/ammo_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "events/bounty_war/bounty_war_results.h"
#include "events/bounty_war/bounty_war_store_window.h"
#include "events/championship/championship_manager.h"
#include "garage/garage_controllers.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_rule_popup.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/tank_status_info.h"
#include "garage/troop/troop_rules.h"
#include "match/start_battle_controller.h"
#include "metagame/records/parties/team_party.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

namespace {

// 1 after a battle that began with a card in each open slot: those that are empty now are pointed
// out once.
constexpr std::string_view kPowerUpsTipKey = "SetPowerUpsTip";
// ShowExplanation counts from 1 up to this number, so each topic is asked for with the keys help1,
// help2 and help3.
constexpr int kExplanationLines = 3;

// A null definition gives an empty title, so callers can pass a level that is not defined without
// checking it first.
std::string TitleOfLevel(const Def<PlayerLevelData>& level) { return level ? level->Title() : ""; }

}  // namespace

// With `active` false only the tanks are dismissed, and the power-up cards, ammunition cards and
// commander keep their last state. With true the tanks are shown first, then both kinds of card
// are redrawn and the commander comes last.
void LevelSelectController::Refresh(bool active) {
  for (const auto& tank : tankInfos) active ? tank->Show() : tank->Dismiss();
  if (!active) return;
  // A bounty war's loadout replaces the player's own in the slots.
  const auto war = _current == Mode::BountyWar
                       ? App::ChampionshipManager().PlayerBountyWarChampionship()
                       : nullptr;
  // Both kinds of card get the war before the first of them refreshes, so none is redrawn while
  // another still holds the previous mode's war. Outside a bounty war the pointer is null, which
  // clears what an earlier visit left behind.
  for (const auto& card : _equipCardItems) card->bountyWarChampionship = war;
  for (const auto& ammo : _equipAmmoCardItems) ammo->bountyWarChampionship = war;
  for (const auto& card : _equipCardItems) card->Refresh();
  for (const auto& ammo : _equipAmmoCardItems) ammo->Refresh();
  CommanderInfo();
}

// Works out afresh which parts of the loadout are still locked. The power-up, ammunition and
// custom panels follow the flags of the profile, while the commander panel compares levels itself.
void LevelSelectController::ShowLocks() {
  const User::LocalProfile& player = App::UserProfile();
  const UserLocalProfileData& rules = App::UserProfileData();
  _lockedPowerUpsPanel->SetActive(!player.UnlockedPowerUps());
  // Without a level definition the label keeps the text it had, because there is no number to put
  // into it.
  if (const Def<PlayerLevelData>& cards = rules.PowerUpUnlockLevel())
    _lockedPowerUps->SetText(LocalizationKey("modes.unlocksAt").GetLocalized(cards->Level()));
  _lockedAmmoPanel->SetActive(!player.UnlockedAmmo());
  _lockedCustomsPanel->SetActive(!player.UnlockedCustoms());
  _lockedCustoms->SetText(TitleOfLevel(rules.CustomUnlockLevel()));
  const Def<PlayerLevelData> commanders = rules.CommanderLevelUnlocked();
  // The comparison is strict: if commanders open at level 8, a player of level 7 sees the lock and
  // one of level 8 does not. If no such level is defined, both the lock and the commander object
  // stay hidden.
  _lockedCommanderPanel->SetActive(commanders && player.Level() < commanders->Level());
  _lockedCommander->SetText(TitleOfLevel(commanders));
  // Hidden in a bounty war, where OpenQuickCommanderPopup opens nothing either.
  _commanderObj->SetActive(commanders && _current != Mode::BountyWar);
  otherButtonContent->SetActive(_current != Mode::IntegralWar);
}

// Makes the tank that goes first into battle the equipped one. Where the index is limited that is
// tank 0, otherwise Troop::FirstIntoBattle chooses it.
void LevelSelectController::SwitchActiceTank() {
  User::LocalProfile& player = App::UserProfile();
  const int index = App::LimitTankIndex() ? 0 : Troop::FirstIntoBattle(player);
  // The profile is changed only when the index differs, so repeated calls with the same troop
  // cause no further change.
  if (index != player.EquippedTankIndex()) player.ChangeEquippedTankByIndex(index);
  // The garage's selection is set even when the profile already had this index, which brings the
  // two back into step. The controllers can be null, and then only the profile is updated.
  if (::GarageControllers* garage = App::GarageControllers()) garage->SelectIndex = index;
}

void LevelSelectController::ApplyChampionshipRestrictions(bool state) {
  for (const auto& card : _equipCardItems) card->ApplyChampionshipRestrictions(state);
  for (const auto& ammo : _equipAmmoCardItems) ammo->ApplyChampionshipRestrictions(state);
}

// The card itself knows whether it belongs to a bounty war, so this relies on Refresh having
// handed it the current war. Both routes pass on the slot, so the choice concerns the card that
// was pressed.
void LevelSelectController::QuickEquipPressed(EquipCardItem& card) {
  if (card.IsBountyWar())
    return BountyWarStoreWindow::Open(BountyWarStoreWindow::StoreTab::PowerUps, card.slot);
  QuickEquip::ShowPowerUpCards(card.slot);
}

void LevelSelectController::QuickEquipAmmoPressed(EquipAmmoCardItem& ammo) {
  if (ammo.IsBountyWar()) return BountyWarStoreWindow::Open(BountyWarStoreWindow::StoreTab::Ammo);
  QuickEquip::ShowAmmoPopup(ammo.slot);
}

void LevelSelectController::ShowQuickTankPopup() {
  QuickEquip::ShowTankPopup(App::UserProfile().EquippedTankIndex(), QuickEquip::Tab::Tank,
                            TierOfCompetition());
}

// Gives the tier that ShowQuickTankPopup passes on to the tank popup. 0 stands for no tier:
// another mode, a tournament that is not in the catalogue, or no current championship. A
// tournament of tier 6 gives 6, while a team battle gives 0.
int LevelSelectController::TierOfCompetition() const {
  if (_current == Mode::Tournament) {
    const Def<TournamentData> tournament =
        Catalogue::Current().tournaments.Get(GetCurrentTournament());
    return tournament ? tournament->Tier() : 0;
  }
  // Only Mode::Championship asks for the player's championship. A bounty war has one of its own
  // but falls through to 0 here.
  const auto championship =
      _current == Mode::Championship ? App::ChampionshipManager().PlayerChampionship() : nullptr;
  return championship ? championship->tier : 0;
}

void LevelSelectController::OpenQuickDronePopup() {
  ui::Sounds().PlayTabsAndJoinButtons();
  if (_current == Mode::BountyWar)
    return BountyWarStoreWindow::Open(BountyWarStoreWindow::StoreTab::Drone, 0);
  const User::LocalProfile& player = App::UserProfile();
  const TeamBattleParty::PartyMember* member = player.CurrentTeamMembers();
  // A member who has reported ready may not change his equipment any more and gets a prompt
  // instead. The leader is exempt, and so is a member who is not ready yet. SquadSlot keeps the
  // same rule for its tanks.
  if (_current == Mode::Team && member && !member->leader && member->ready) {
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("team.readyCannotChange").GetLocalized());
  }
  QuickEquip::ShowTankPopup(player.EquippedTankIndex(), QuickEquip::Tab::Decorate);
}

void LevelSelectController::OpenQuickCommanderPopup() {
  ui::Sounds().PlayTabsAndJoinButtons();
  // In a bounty war the press is heard but opens nothing.
  if (_current != Mode::BountyWar)
    QuickEquip::ShowTankPopup(App::UserProfile().EquippedTankIndex(), QuickEquip::Tab::Commander);
}

void LevelSelectController::OpenStore() {
  ui::Sounds().PlayOpenStore();
  if (_current == Mode::BountyWar) return BountyWarStoreWindow::Open();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

// Builds the text keys from the topic: "abc" would give levelSelect.abc.help1 to
// levelSelect.abc.help3 as lines and levelSelect.abc as the title. A bounty war has its own
// explanation and ignores the topic.
void LevelSelectController::ShowExplanation(const std::string& topic) {
  if (_current == Mode::BountyWar) return BountyWar::ExplainStore();
  std::vector<LocalizationKey> lines;
  for (int line = 1; line <= kExplanationLines; ++line)
    lines.emplace_back(fmt::format("levelSelect.{}.help{}", topic, line));
  ModeRulePopup::Open(std::move(lines), LocalizationKey("levelSelect." + topic).GetLocalized());
}

// At the same time clears the highlight of the other cards, so a number that no card has removes
// them all.
void LevelSelectController::ShowHighlight(int slot) {
  for (const auto& card : _equipCardItems) card->ShowHighlight(card->slot == slot);
}

void LevelSelectController::TryOpenClaimSlotPopup() {
  for (const auto& tank : tankInfos) tank->TryOpenClaimPopup();
}

// Stores 0 if at least one unlocked slot is empty and 1 if there is none. With the deck {card,
// empty, card} and all three slots open it stores 0; once the middle one is filled, or if it is
// locked, it stores 1. OpenPowerUpsTips reads the value later.
void LevelSelectController::RecordPowerUpsNum() {
  const auto& deck = App::UserProfile().BattleDeck();
  const bool hasRoom = std::ranges::any_of(_equipCardItems, [&](const Ref<EquipCardItem>& card) {
    // The size is checked before the deck is indexed, so a card whose slot lies beyond the end of
    // the deck counts as having no room.
    return !card->Locked() && card->slot < std::ssize(deck) && !deck[card->slot];
  });
  Service<Settings>().SetInt(kPowerUpsTipKey, !hasRoom);
}

void LevelSelectController::OpenPowerUpsTips() {
  if (Service<Settings>().GetInt(kPowerUpsTipKey) != 1) return;
  // A refresh during the search must leave the reminder for after the battle.
  if (App::Get<StartBattleController>().IsSearching() || App::State() != App::AppState::Menus)
    return;
  // The cards are told first and the flag is cleared after that, so the next call returns at the
  // top until RecordPowerUpsNum stores 1 again. The 0 also lets ClosePowerUpsTips take the tips
  // away.
  for (const auto& card : _equipCardItems) card->SetNoPowerUpsTip(true);
  Service<Settings>().SetInt(kPowerUpsTipKey, 0);
}

void LevelSelectController::ClosePowerUpsTips() {
  // While the flag is still 1 the tips have not been shown yet, so there is nothing to close and
  // the reminder stays due.
  if (Service<Settings>().GetInt(kPowerUpsTipKey) != 0) return;
  for (const auto& card : _equipCardItems) card->SetNoPowerUpsTip(false);
}

void LevelSelectController::CheckDisboardVipAmmoSlotTips(int index) {
  // The request is used up before the checks below, so it is not repeated even when no tip can be
  // shown.
  _needShowDisboardVipAmmoSlotTips.reset();
  const User::LocalProfile& player = App::UserProfile();
  const bool hasVipAmmo = std::ranges::any_of(player.GetCanEquippedAmmos(), [](const auto& ammo) {
    return ammo->Data()->Rarity() == "Vip";
  });
  // On an index outside the equipped ammunition, or with no "Vip" ammunition to equip, the tips
  // are left exactly as they are. HideVipAmmoTips is what switches them off.
  if (index < 0 || index >= std::ssize(player.EquippedAmmos()) || !hasVipAmmo) return;
  // Shows the tip at the index and hides the rest: index 1 of three tips gives off, on, off.
  for (int slot = 0; const auto& tip : _equipVipAmmoTips) tip->SetActive(slot++ == index);
}

void LevelSelectController::HideVipAmmoTips() {
  for (const auto& tip : _equipVipAmmoTips) tip->SetActive(false);
}

void LevelSelectController::SetupBountyWarTankInfos() {
  if (_current == Mode::BountyWar) Refresh(true);
}

// Touches the tanks only. SetupBountyWarTankInfos goes through the full Refresh, which also hands
// the war to the cards.
void LevelSelectController::RefreshBountyWarTankInfos() {
  for (const auto& tank : tankInfos) tank->RefreshBountyWarInfos();
}
