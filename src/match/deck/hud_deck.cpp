/*
 * Connects the deck, the boost icons and the skill panel to the player's tank. A pressed card is
 * either played at the tank's position or handed to the placement panel first. The answer comes
 * back through ConfirmPowerUpActivation, and the effect that the card starts through
 * PowerUpCardEnergyBar; the two may arrive in either order. The slot number ties press, request
 * and answer together, while an effect is matched by caster and card id.
 */
#include "app/session.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/power_up_card_data.h"
#include "data/missions/main_mission_data.h"
#include "data/tanks/tank_item.h"
#include "events/missions/missions_manager.h"
#include "match/deck/gameplay_battle_deck.h"
#include "match/deck/power_up_card_button.h"
#include "match/deck/power_up_panel.h"
#include "match/deck/skill_panel.h"
#include "match/hud/game_hud.h"
#include "match/minimap/power_up_placement.h"
#include "metagame/records/user/commanders.h"
#include "profile/local_profile.h"

namespace {

// The share of energy below which a beginner is shown a card that would help.
constexpr float kLowEnergy = 0.6f;

}  // namespace

GameplayBattleDeck& GameHud::BattleDeck() const { return *_battleDeck; }

void GameHud::ShowBattleDeck(bool show) {
  _battleDeck->SetActive(show);
  if (show) return;
  _powerUpPlacement->Hide();
  // Also closes a deck that only a hint had opened.
  _battleDeck->UpdatePowerUpCardTips(-1);
}

void GameHud::SetupDeck(TankController& tank) {
  _battleDeck->Setup(tank);
  _battleDeck->CardPressed.Bind(this, &GameHud::ActivateCardPowerUp);
  _powerUpPanel->CommanderTapped.Bind(_techContent.Get(), &SkillPanel::ShowDetails);
  // Each button listens for itself, so that a change of connection ends waits whose answer won't
  // come.
  for (const Ref<PowerUpCardButton>& button : _battleDeck->Buttons())
    Session().ClientState().StatusChanged.Bind(button.Get(), &PowerUpCardButton::StopWaiting);
  // In a room, the chosen tank becomes the player's only when the room has answered.
  tank.TankBodyInitAction.Bind(this, [this, &tank] {
    ShowEquippedSkills();
    SetUpPowerUpCard4thActive(tank);
  });
  // Shows what is known now; the handler above repeats it once the tank's body is ready.
  ShowEquippedSkills();
}

void GameHud::AutoOpenDeck(float secondsToClose) {
  // AutoOpen works only once. A hidden deck doesn't use up that one call, so a later one can still
  // open it.
  if (_battleDeck->ActiveInHierarchy()) _battleDeck->AutoOpen(secondsToClose);
}

void GameHud::ActivateCardPowerUp(int slot) {
  const Def<PowerUpCardData>& card = _battleDeck->ButtonOf(slot)->CardData();
  if (!_localPlayer) return;
  // Cards that need a place wait for the player to choose one; the others take effect where the
  // tank stands.
  if (card->RequiresPosition() || card->RequiresSpawnPosition())
    _powerUpPlacement->Show(slot, *card);
  else
    ActivateCardPowerUpWithPosition(slot, _localPlayer->Position());
}

void GameHud::ActivateCardPowerUpWithPosition(int slot, Vector3 position) {
  PowerUpCardButton* button = _battleDeck->ButtonOf(slot);
  // Checked again here, since the card or the tank may be gone by the time a place has been
  // chosen.
  if (!_localPlayer || !button || button->Empty()) return;
  _localPlayer->ActivateCardPowerUp(slot, position);
  // A waiting button refuses presses until an answer arrives, so an offline player's button isn't
  // made to wait.
  if (!_localPlayer->OfflineLocalPlayer()) button->PowerUpRequested();
}

void GameHud::ConfirmPowerUpActivation(int slot, bool activated, float seconds) {
  PowerUpCardButton* button = _battleDeck->ButtonOf(slot);
  if (!button || button->Empty()) return;
  // A refusal only ends the wait: the card stays in its slot and can be tried again.
  if (!activated) return button->PowerUpFailed();
  // The message has to be read before PowerUpActivated. For an instant effect, that call drops the
  // card once none are left, and UseMessage needs the card.
  ShowAccolade(KillAccolades::UseProps, 0, button->UseMessage());
  button->PowerUpActivated(seconds);
  // An instant card closes the deck. A lasting one leaves it as it is.
  if (seconds <= 0) _battleDeck->SetOpened(false);
  _battleDeck->UpdatePowerUpCardTips(-1);
  if (App::IsValid()) App::MissionsManager().UpdateMainMissionProgress(MainMissionType::USEPROP, 1);
}

void GameHud::PowerUpCardEnergyBar(PlayerId caster, UniqueId cardId, SceneObject* powerUp) {
  auto* controller = powerUp ? powerUp->GetComponent<PowerUpControllerBase>() : nullptr;
  // Effects of other players have no button here.
  if (!controller || caster != _localPlayerId) return;
  for (const Ref<PowerUpCardButton>& button : _battleDeck->Buttons()) {
    // If two slots hold the same card and the first already follows an effect, AttachController
    // refuses there and the next slot is tried.
    if (!button->Empty() && IdOf(button->CardData()) == cardId &&
        button->AttachController(*controller))
      return;
  }
}

void GameHud::UpdateCardConnlingTime(std::span<const std::pair<int, float>> cooldowns) {
  for (const auto& [slot, seconds] : cooldowns) {
    // Slots that the deck doesn't have are skipped.
    if (PowerUpCardButton* button = _battleDeck->ButtonOf(slot))
      button->UpdateConnlingTime(seconds);
  }
}

void GameHud::SetUpPowerUpCard4thActive(TankController& tank) {
  _battleDeck->LockFourthSlot(tank);
  const auto aboard = tank.UserProfile()->CurTankEquipCommander();
  auto roles = tank.UserProfile()->UserCommanders();
  // Keeps only the commanders aboard this tank. If the player has 1, 2 and 3 and only 2 is aboard,
  // 2 remains. The list is a copy, so the profile keeps all of them.
  std::erase_if(roles,
                [&](const auto& role) { return std::ranges::count(aboard, role.roleId) == 0; });
  SetCommanderInfos(roles);
}

void GameHud::StopUseWarCard(bool barred) {
  for (const Ref<PowerUpCardButton>& button : _battleDeck->Buttons()) button->SetStopUsing(barred);
}

void GameHud::DeactivatePowerUpButton() {
  _battleDeck->CloseDeckAndDeactivateButton();
  // The placement panel is separate from the deck and would stay up after the deck has closed.
  _powerUpPlacement->Hide();
}

void GameHud::CheckPowerUpCardTips(int damage) {
  // Suggestions come only while battles is 1 or 2, and not while the timer of an earlier tip is
  // running.
  if ((battles != 1 && battles != 2) || !_localPlayer || !_localPlayer->IsLocalPlayer() ||
      _battleDeck->RunningPowerUpCardTip())
    return;
  // The damage is subtracted here. With 700 of 1000 energy, a hit of 150 leaves 0.55 and brings a
  // suggestion, while a hit of 50 leaves 0.65 and doesn't.
  const float left = static_cast<float>(_localPlayer->Energy()) - static_cast<float>(damage);
  if (left / static_cast<float>(_localPlayer->MaxEnergy()) <= kLowEnergy)
    _battleDeck->SuggestCard();
}

void GameHud::StartPowerUpPanel(const Def<PowerUpData>& boost, float seconds) {
  _powerUpPanel->PowerUpStarted(boost, seconds);
}
void GameHud::FinishPowerUpPanel(const Def<PowerUpData>& boost) {
  _powerUpPanel->PowerUpEnded(boost);
}
void GameHud::PausePowerUpIcons(bool paused) { _powerUpPanel->PauseRelatedPowerUps(paused); }
void GameHud::ShowAmmoSkillIcon(const Def<AmmoData>& ammo, float seconds) {
  _powerUpPanel->AmmoSkillStarted(ammo, seconds);
}
void GameHud::InitCommanderIcons(const CommanderRoles& commanders) {
  _powerUpPanel->InitCommanderIcon(commanders);
}
void GameHud::SetDroneSkillInfo(UIAttrType type, float percentage) {
  _powerUpPanel->SetDroneSkillIcon(type, percentage);
}
void GameHud::ResetDroneSkillInfo(UIAttrType type) { _powerUpPanel->ResetDroneSkillIcon(type); }

void GameHud::ShowEquippedSkills() {
  // Until the player has a tank in the battle, the one equipped in the profile stands in for it.
  const auto& tank = _localPlayer ? _localPlayer->Tank() : App::UserProfile().EquippedTank();
  if (!tank) return;
  _techContent->SetTankSkillState(*tank);
  _techContent->SetDroneSkillState(tank->EquippedDrone().get());
  // The tutorial is cleared as well as started, so that changing to a tank without a tech skill
  // doesn't leave it on screen.
  tank->EquippedTechSkill() ? StartTechTutorial() : ClearTechTutorial();
}

void GameHud::SetDroneSkillAdditionText(int percent) {
  _techContent->SetDroneSkillAdditionText(percent);
}
void GameHud::ResetDroneSkillAdditionText() { _techContent->ResetDroneSkillAdditionText(); }
void GameHud::UpdateDroneSkillCD(float secondsLeft, float full) {
  _techContent->UpdateDroneSkillCD(secondsLeft, full);
}
void GameHud::ResetDroneSkillCD() { _techContent->UpdateDroneSkillCD(0, 0); }
void GameHud::UpdateDroneSkillDuration(float secondsLeft, float full) {
  _techContent->UpdateDroneSkillDuration(secondsLeft, full);
}

void GameHud::HallucinogenicExplosiveActive() {
  static constexpr std::string_view kTick = "CanelHallucinogenicDirButtonTip";
  if (!_localPlayer || _localPlayer->Hallucinogenic.Count() == 0) return;
  _hallucinogenicExplosiveTip->SetActive(true);
  hallucinogenicTime = 0;
  // Stops the earlier count, so that a new hit starts again from zero with a single timer.
  CancelInvoke(kTick);
  // Each tick reads the duration anew, so a change made meanwhile counts. With a duration of 3,
  // two ticks return and the third hides the tip. It also goes at the next tick if the tank is
  // dead or gone.
  InvokeRepeating(kTick, 0, 1, [this] {
    if (_localPlayer && _localPlayer->IsAlive() &&
        ++hallucinogenicTime < _localPlayer->Hallucinogenic.Current())
      return;
    _hallucinogenicExplosiveTip->SetActive(false);
    CancelInvoke(kTick);
  });
}
