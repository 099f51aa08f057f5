/*
 * Shows the player's own energy as a bar, a percentage and a floating number for the latest
 * change. SetEnergy takes shares of the maximum and uses the fill amounts as its record of the
 * previous state. It also sets a delay that OnFrame counts down while the trail closes on the bar.
 */
#include "match/hud/bars/local_life_bar.h"

#include "core/text/format.h"
#include "engine/animation/animator.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"
#include "match/hud/bars/self_destruct_count_down.h"
#include "ui/theme.h"

REGISTER_COMPONENT(LocalLifeBar);

namespace {

// After a hit, the trail stands still for a second, and has disappeared after three.
constexpr float kHitTrail = 3, kTrailMoves = 2, kHealTrail = 1;

// The limits belong to the lower colour: exactly 0.5 is gold and exactly 0.25 is red.
Color ColorOfEnergy(float share) {
  return share > 0.5f ? ui::Theme::kGreen : share > 0.25f ? ui::Theme::kGold : ui::Theme::kRed;
}

}  // namespace

void LocalLifeBar::SetName(std::string name) { _localPlayerName->SetText(std::move(name)); }

void LocalLifeBar::SetEnergy(float share, float secondShare, int maxEnergy) {
  const float before = _localPlayerEnergyBar->FillAmount();
  if (share == before && Clamp01(secondShare) == _localPlayerSecondEnergyBar->FillAmount()) return;
  // A change in the second energy alone moves no trail and shows no number.
  if (!Approximately(share, before)) {
    // Set before ShowChange, which shortens the delay for healing.
    _energyBarEffectDelay = kHitTrail;
    if (before > 0) ShowChange(share - before, maxEnergy);
  }
  _localPlayerEnergyBar->SetFillAmount(share);
  _localPlayerEnergyBar->SetColor(ColorOfEnergy(share));
  // Healing past the trail lifts it at once; after a hit it stays behind to show the loss.
  if (share > _localPlayerEnergyBarEffect->FillAmount())
    _localPlayerEnergyBarEffect->SetFillAmount(share);
  _localPlayerSecondEnergyBar->SetFillAmount(secondShare);
  ShowPercentage();
}

void LocalLifeBar::ShowChange(float change, int maxEnergy) {
  const bool healed = change > 0;
  if (healed) _energyBarEffectDelay = kHealTrail;
  // A change of -0.25 with a maximum of 1200 reads "-300".
  _playerDamageText->SetText(
      fmt::format("{:+}", RoundToInt(change * static_cast<float>(maxEnergy))));
  _playerDamageText->SetColor(healed ? ui::Theme::kGreen : ui::Theme::kRed);
  if (ActiveInHierarchy()) _playerDamageAnimator->Play(healed ? "HealthPickUp" : "Damage");
}

void LocalLifeBar::ShowPercentage() {
  const float share = _localPlayerEnergyBar->FillAmount();
  // A share of 0.004 gives 0.4, which rounds to 0 and is then raised to 1.
  const float percent = std::round(share * 1000) / 10;
  // A tank that still lives never shows 0 %.
  std::string text = fmt::format("{}%", std::max(std::lround(percent), share > 0 ? 1L : 0L));
  if (const float second = _localPlayerSecondEnergyBar->FillAmount(); second > 0)
    text += Format("<color=#{0}>(+{1:P0})</color>", _secondEnergyBloodColor.ToHex(), second);
  _localPlayerBlood->SetText(std::move(text));
}

void LocalLifeBar::SetMissedEffect() {
  _playerDamageText->SetText(_missKey.GetLocalized());
  _playerDamageText->SetColor(ui::Theme::kText);
  if (ActiveInHierarchy()) _playerDamageAnimator->Play("Damage");
}

void LocalLifeBar::PlaySelfExplosionCountDown(float time) { _lifeCountDownPanel->Play(time); }

// The damage of the last life must not be shown in the next.
void LocalLifeBar::OnEnabled() { _playerDamageText->SetText(""); }

void LocalLifeBar::OnFrame() {
  if (_energyBarEffectDelay <= 0) return;
  _energyBarEffectDelay -= Time::DeltaTime();
  if (_energyBarEffectDelay > kTrailMoves) return;
  // The factor applies to the gap still left, frame after frame. After a hit it starts near 1 and
  // falls towards 0, so the trail sets off slowly and speeds up. Healing starts at about a half
  // and closes much sooner.
  _localPlayerEnergyBarEffect->SetFillAmount(Lerp(_localPlayerEnergyBar->FillAmount(),
                                                  _localPlayerEnergyBarEffect->FillAmount(),
                                                  _energyBarEffectDelay / kTrailMoves));
}
