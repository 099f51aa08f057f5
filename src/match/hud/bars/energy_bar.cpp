/*
 * Drives the bar over a tank: energy, trailing damage, name, badges and short messages. SetEnergy
 * compares new values with the stored ones, moves the sliders, and starts the number and the
 * trail, which OnLateFrame then advances. After a change, a timer lets CanShow ignore distance for
 * a while. KeepClearOf stacks overlapping bars and has to run from the nearest bar outwards, since
 * it reads the places that the others have just taken.
 */
#include "match/hud/bars/energy_bar.h"

#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/match.h"
#include "data/catalogue.h"
#include "data/gear/skill_data.h"
#include "data/progress/flag_data.h"
#include "data/tanks/tank_item.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "match/deck/power_up_icons.h"
#include "match/hud/bars/self_destruct_count_down.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"

REGISTER_COMPONENT(EnergyBar);
REGISTER_COMPONENT(EnergyBarVisual);

namespace {

constexpr Color kHurt{1, 0, 0, 1}, kHealed{0, 1, 0, 1};
constexpr float kShownAfterChange = 5;
constexpr float kGlide = 10;  // The share of the distance that it moves in a second.

void PlayIfRunning(Animator& animator, std::string_view state) {
  if (animator.IsActiveAndEnabled()) animator.Play(state);
}

// Scaling to zero hides the object but leaves it active, so PlayIfRunning can still start it
// later.
void Halt(Animator& animator) {
  animator.Stop();
  animator.Object().SetLocalScale(Vector3(0));
}

}  // namespace

void EnergyBar::OnAssembled() {
  WorldToScreenHudItem::OnAssembled();
  _layer = Visual().GetComponent<Canvas>();
  _gradientEffect = _damageText->GetComponent<GradientEffect>();
  _shadow = _damageText->GetComponent<Shadow>();
  // Switching the visual off resets both animations, so a half-played number is not left standing
  // when the bar returns.
  Event<>& disabled = Visual().GetOrAddComponent<EnergyBarVisual>().EventDisabled;
  disabled.Bind(this, &EnergyBar::StopAnimator);
  disabled.Bind(this, &EnergyBar::StopCriticalAnimator);
  StopAnimator();
  StopCriticalAnimator();
  // The resting height is captured here, before any count-down has moved the element, and restored
  // when one ends.
  countDownTimeIcon->Ended.Bind(
      this, [this, rest = _upIconDrift->AnchoredY()] { _upIconDrift->SetAnchoredY(rest); });
}

void EnergyBar::SetEnergy(int value, int armorValue, int16_t id) {
  playerId = id;
  if (value == _oldValue && armorValue == _oldArmor) return;
  // The first filling is not a change: going from 0 to 100 shows no "+100". A drop from 80 to 55
  // shows "-25" in red. A change of armour alone renews the display time without a number.
  if (_oldValue > 0 && _visible && _maxEnergy > 0) {
    _ignoreDistanceFor = kShownAfterChange;
    if (value != _oldValue)
      ShowNumber(fmt::format("{:+}", value - _oldValue), value < _oldValue ? kHurt : kHealed);
  }
  _oldValue = value;
  _oldArmor = armorValue;
  if (_maxEnergy == 0) SetMaxEnergy(value);

  // During a series of hits, the trail stays where it is, so that it shows their sum.
  _effectFrom = _sliderEffect->FillAmount();
  // 0 starts the trail and 1 marks it as finished. A bar that is not on show skips the movement,
  // and its trail jumps to the new share.
  _effectTime = _visible && ActiveInHierarchy() ? 0 : 1;
  if (_effectTime == 1) _sliderEffect->SetFillAmount(ShareOf(value));
  _armorSlider->SetFillAmount(ShareOf(armorValue));
  _slider->SetFillAmount(ShareOf(value));
  if (value < 1 || _maxEnergy < 1) Hide();
}

void EnergyBar::SetMaxEnergy(int value) {
  // The maximum never falls below the present energy: 100 given while the tank has 120 becomes
  // 120, which keeps the share at 1 or less.
  const int energy = std::max(value, _oldValue);
  if (std::exchange(_maxEnergy, energy) == energy) return;
  _slider->SetFillAmount(ShareOf(_oldValue));
  // A running trail needs no correction, because it reads the slider again on each step.
  if (_effectTime >= 1) _sliderEffect->SetFillAmount(ShareOf(_oldValue));
}

float EnergyBar::ShareOf(int energy) const {
  return _maxEnergy > 0 ? static_cast<float>(energy) / static_cast<float>(_maxEnergy) : 0;
}

float EnergyBar::EnergyPercentage() const { return _slider->FillAmount(); }
Canvas& EnergyBar::Layer() const { return *_layer; }

// Joins the bar and its tag into one rectangle and takes the current shift out. Otherwise the last
// frame's shift would count as part of the bar's own position and feed into the next.
Rect EnergyBar::PlaceWithoutShift() const {
  const Rect bar = RectOf(*this).ScreenRect(), tag = _tag->ScreenRect();
  return Rect::FromCorners(glm::min(bar.Min(), tag.Min()) - _shift,
                           glm::max(bar.Max(), tag.Max()) - _shift);
}

void EnergyBar::KeepClearOf(std::span<EnergyBar* const> nearer) {
  _taken = {};
  if (!InView()) {
    _shift = Vector2(0);
    return;
  }
  const Rect place = _taken = PlaceWithoutShift();
  // A bar that has moved above another may now cover a third one. Each can be passed only once,
  // which limits the loop.
  for (size_t moves = 0; moves < nearer.size(); ++moves) {
    const auto met = std::ranges::find_if(
        nearer, [this](const EnergyBar* other) { return _taken.Overlaps(other->_taken); });
    if (met == nearer.end()) break;
    // A bar at 100 to 130 that meets one ending at 120 moves to 120 to 150. If it then meets one
    // at 140 to 170, it moves on to 170.
    _taken.y = (*met)->_taken.Max().y;
  }
  // `_taken` already holds the final place, so farther bars plan around that while this one still
  // glides. At 0.02 seconds a frame it covers a fifth of the remaining distance; the limit of 1
  // prevents overshooting on long frames.
  _shift.y = Lerp(_shift.y, _taken.y - place.y, std::min(kGlide * Time::DeltaTime(), 1.f));
}

void EnergyBar::OnLateFrame() {
  _ignoreDistanceFor = std::max(_ignoreDistanceFor - Time::DeltaTime(), 0.f);
  StepEnergyEffect();
  WorldToScreenHudItem::OnLateFrame();
}

void EnergyBar::StepEnergyEffect() {
  if (_effectTime >= 1) return;
  _effectTime += Time::DeltaTime();
  // The movement lasts one second. Smoothstep clamps its input, so a last step beyond 1 still
  // lands exactly on the slider's share.
  _sliderEffect->SetFillAmount(
      Lerp(_effectFrom, EnergyPercentage(), glm::smoothstep(0.f, 1.f, _effectTime)));
}

bool EnergyBar::CanShow(float distance) {
  if (_ignoreDistanceFor > 0) return true;
  // Looked up on demand and then kept. Until there is a local tank, distance alone shows no bar.
  if (!_localTank) _localTank = Session().LocalController();
  return _localTank && _localTank->HasSignalToReach(distance, 0);
}

bool EnergyBar::AlwaysVisible() const {
  return _revengeIcon->ActiveInHierarchy() || _integralIcon->ActiveInHierarchy();
}

// Switches the drawing, not the active state that AlwaysVisible reads. Using SetActive here would
// also bring up icons that are not due.
void EnergyBar::RefreshSpecialVisible(bool visible) {
  _revengeIcon->SetEnabled(visible);
  _integralIcon->SetEnabled(visible);
}

void EnergyBar::SetTeam(GameTeam team) {
  // Any other team leaves the colours as they are.
  if (team != GameTeam::A && team != GameTeam::B) return;
  const Color color = team == GameTeam::A ? _nameColorTeamA : _nameColorTeamB;
  _userName->SetNameColor(color);
  _slider->SetColor(color);
}

void EnergyBar::SetUserName(const std::string& name, bool prime) {
  _userName->Setup(Utils::EscapeTags(name), prime);
}

const std::string& EnergyBar::GetUserNick() const { return _userName->NameText(); }

void EnergyBar::SetVipInfo(bool isVip, int vipLevel) {
  _vipContent->SetActive(isVip);
  _vipLevel->SetText(fmt::to_string(vipLevel));
}

void EnergyBar::SetUserFlag(const Def<FlagData>& flag) {
  _flag->SetActive(static_cast<bool>(flag));
  if (flag) _flag->SetSprite(flag->Sprite());
}

void EnergyBar::SetUserSkill(const Def<SkillData>& skill) {
  _skill->SetActive(static_cast<bool>(skill));
  if (skill) _skill->SetSprite(skill->Thumbnail());
}

// A longer name is cut off, so that the player's own name stays readable.
void EnergyBar::SetUserClan(std::string_view clanName) {
  constexpr float kWidest = 150;
  _userClan->SetActive(!clanName.empty());
  _userClan->SetText(clanName.empty() ? "" : fmt::format("[{}]", Utils::EscapeTags(clanName)));
  // Measured after the new text is set: a width of 90 stays 90, while 210 becomes 150.
  _userClan->Object().GetOrAddComponent<LayoutElement>().SetPreferredWidth(
      std::min(_userClan->PreferredWidth(), kWidest));
}

void EnergyBar::SetAttributeGain(const TankItem* tank) {
  _attributeGainLevelItem->SetActive(false);
  if (!tank || Session().IsBountyWarMode()) return;
  // Each unlocked gain overwrites the icon, so the last unlocked one in the list is shown.
  for (const auto& gain : tank->Data()->UpgradeAttributeGain().AttributeGainList()) {
    if (AttributeGains::IsLocked(tank->PartsUpgrades(), gain)) continue;
    _attributeGainLevelItem->SetActive(true);
    _attributeGainLevelItem->SetSprite(gain.Thumbnail());
  }
}

void EnergyBar::SetPowerUpCard(UniqueId cardId, SceneObject* powerUp) {
  // Takes the first icon not in use. When none is free, the card is not shown.
  const auto free = std::ranges::find(_powerUps, false, &Component::ActiveSelf);
  if (powerUp && free != _powerUps.end())
    (*free)->Activate(*powerUp, Catalogue::Current().powerUpCards.Get(cardId));
}

void EnergyBar::SetIntegral(int integral) { _integralText->SetText(fmt::to_string(integral)); }

void EnergyBar::SetIntegralState(bool show) {
  _integralPanel->SetActive(show);
  // Showing or hiding the panel also clears the icon, so SetIntegralIcon(true) has to come after
  // this call.
  SetIntegralIcon(false);
}

void EnergyBar::SetIntegralIcon(bool show) { _integralIcon->SetActive(show); }

void EnergyBar::SetRevengeIcon(bool revenge) {
  _revengeIcon->SetActive(revenge);
  if (revenge) Analytics::SendSuccessRevengeThinkingLogEvent();
}

void EnergyBar::ShowNumber(std::string text, Color color) {
  _damageText->SetText(std::move(text));
  _damageText->SetColor(color);
  // Equal ends turn the gradient into a plain colour. PlayCriticalAnim restores the real gradient
  // and the shadow.
  _gradientEffect->SetColors(color, color);
  _shadow->SetEnabled(false);
  PlayIfRunning(*_damageAnimator, "Damage");
}

void EnergyBar::PlayMissAttactor(std::string text) { ShowNumber(std::move(text), kHurt); }

// Recolours the same text that ShowNumber writes, so for one hit it has to run after SetEnergy, or
// the plain colour wins.
void EnergyBar::PlayCriticalAnim() {
  _damageText->SetColor(textColor);
  _gradientEffect->SetColors(topColor, bottomColor);
  _shadow->SetEnabled(true);
  PlayIfRunning(*_criticalAnimator, "Critical");
}

void EnergyBar::StopAnimator() { Halt(*_damageAnimator); }
void EnergyBar::StopCriticalAnimator() { Halt(*_criticalAnimator); }

void EnergyBar::PlaySelfExplosionCountDown(float time) {
  _upIconDrift->SetAnchoredY(_countTimeSize);
  countDownTimeIcon->Play(time);
}
