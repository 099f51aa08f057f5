/*
 * Decides when one card can be played and draws its state. A press only raises an event; the owner
 * then reports the request, the answer and the effect, and each report changes a few flags.
 * OnFrame handles what depends on time, such as the countdown and the slide, and Paint derives the
 * looks from the flags, so code that changes a flag Paint reads has to call it. EndEffect brings
 * the button back to ready, or empties the slot.
 */
#include "match/deck/power_up_card_button.h"

#include "app/session.h"
#include "battle/input/touch_drag.h"
#include "battle/powerups/cast_position.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/tutorial.h"
#include "data/gear/power_up_card_data.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/touch_area.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PowerUpCardButton);

namespace {

constexpr float kSlideSeconds = 0.15f, kFlashSeconds = 0.5f;
// For how long a button that has disappeared still catches taps. Otherwise a late or a second tap
// would fire the gun.
constexpr float kLingerSeconds = 1;

}  // namespace

void PowerUpCardButton::Wire(Wiring& w) {
  w.Click(_button, &PowerUpCardButton::ActivateButton);
  // OnFrame fetches this component every frame without checking for it.
  w.Needs<TouchArea>();
  Object().tag = TouchDrag::kDontIgnoreDrag;
  w.StartsHidden(_face, _damage, _loading, _prop, _unlockCard, _noUserCard);
}

void PowerUpCardButton::Init(int slot, Def<PowerUpCardData> card, TankController& owner) {
  _slot = slot;
  _card = std::move(card);
  // Has to be set before Amount is called, which returns 0 without an owner and could make the
  // next check drop a good card.
  _owner = &owner;
  // After a rejoin, the deck still names what has been used up.
  if (Amount() < 1 && owner.UserProfile()->Cards().ValueOr(_card) > 0) _card = nullptr;
  // Zero means no limit. With a limit of 3, a card of tier 4 is barred and one of tier 3 isn't.
  const int limit = Session().IsTeamMatchMode() ? Session().TeamMatchModeLimitTier() : 0;
  _aboveTier = _card && limit >= 1 && limit < _card->Tier();
  if (_card) {
    const auto special = owner.SpecialCardCD();
    // The full cooling time with this tank's modifiers, against which UpdateConnlingTime measures
    // the rest.
    _totalConnlingTime =
        _card->GetCoolingTime(owner.PowerUpCdModifier.Current(), special ? &*special : nullptr);
    _thumbnail->SetSprite(_card->Thumbnail());
  }
  // Clears the cooling of the slot's earlier card. It repaints only if that changes something,
  // hence the separate Paint.
  UpdateConnlingTime(0);
  Paint();
}

int PowerUpCardButton::Amount() const {
  return _owner && _card ? _owner->UserProfile()->GetCardAmount(_card) : 0;
}

std::string PowerUpCardButton::UseMessage() const {
  // Needs a card in the slot. The card's own text comes first; the general phrase with its title
  // is the fallback.
  const std::string own = _card->UseEffectDescription();
  return own.empty() ? _battlefieldPromptPropsKey.GetLocalized(_card->Title()) : own;
}

bool PowerUpCardButton::CanBePressed() const {
  return _card && Interactable() &&
         !(_pending || _activated || _coonling || _isStopUsing || _wasted || _aboveTier || _locked);
}

void PowerUpCardButton::ActivateButton() {
  if (!CanBePressed()) return;
  if (_slot == 1 && App::UserProfile().Stats().Battles == 0) Analytics::FinishBattleToolsUsing();
  ShowTip(false);
  EventActivated.Raise(*this);
}

// A skill may have started an effect of the same kind, which keeps no time for this use.
void PowerUpCardButton::PowerUpRequested() {
  _pending = true;
  _controllerAttached = false;
  _controller = nullptr;
}

void PowerUpCardButton::StopWaiting() {
  _pending = false;
  // With a controller, the effect's timer goes on counting. Without one, the time left would stay
  // at its full value and the button would never finish.
  if (_activated && !_controller) EndEffect();
}

void PowerUpCardButton::PowerUpActivated(float time) {
  _pending = false;
  _activated = true;
  _time = time;
  // An effect without duration is over at once, which also empties the slot if that was the last
  // card.
  time > 0 ? Paint() : EndEffect();
}

bool PowerUpCardButton::AttachController(PowerUpControllerBase& controller) {
  if (_controller) return false;
  _controller = &controller;
  // Remembers that there was an effect, so that a null controller later on means it has ended and
  // not that it is yet to appear.
  _controllerAttached = true;
  controller.EventPowerUpDamage.Bind(this, [this] {
    _damage->SetActive(true);
    // Further hits within the half second don't prolong the flash.
    if (!IsInvoking("Flash")) Invoke("Flash", kFlashSeconds, [this] { _damage->SetActive(false); });
  });
  return true;
}

void PowerUpCardButton::OnFrame() {
  // A card pressed during an outage gets no answer.
  if (_pending && Session().ClientState().Status() != ClientState::StatusType::Connected)
    PowerUpFailed();
  // This effect was already running when the player rejoined. Its end says nothing about the next
  // use.
  if (!_pending && !_activated && !_controller) _controllerAttached = false;
  // Comes before the lines below, so that an effect ending in this frame already counts for them.
  if (_activated) FollowEffect();
  const bool wasted = _owner && _card && WouldBeWasted(*_card, *_owner);
  // Stores the new value and compares it with the old one, so that the button is repainted only on
  // a change.
  if (std::exchange(_wasted, wasted) != wasted) Paint();
  _loading->SetActive(_pending);
  _button->SetInteractable(CanBePressed());

  // Unscaled time keeps the slide at the same speed when game time is slowed or stopped. A running
  // card is kept in view even after Dismiss.
  _presence = MoveTowards(_presence, _open || _activated ? 1.0f : 0.0f,
                          Time::UnscaledDeltaTime() / kSlideSeconds);
  // Starts again at the full second while any of the button shows, and runs down once it is gone.
  _lingering = _presence > 0 ? kLingerSeconds : _lingering - Time::UnscaledDeltaTime();
  GetComponent<TouchArea>()->SetCatchesTouches(_lingering > 0);
  _face->SetActive(_presence > 0);
  _face->SetAlpha(_presence);
  _face->Object().SetLocalScale(Vector3(Lerp(0.7f, 1, _presence)));
}

// The effect's own timer counts. The effect may appear before or after the server's answer.
void PowerUpCardButton::FollowEffect() {
  // Ten seconds with the timer at 4 leave 6, so the fill is 0.6. Until a controller is attached,
  // the full time is shown.
  const float left = _time - (_controller ? _controller->Timer() : 0);
  // The second condition ends the display early if the effect disappears before its time.
  if (left <= 0 || (_controllerAttached && !_controller)) return EndEffect();
  _inativeBg->SetFillAmount(left / _time);
  _timeElapsedText->SetText(LocalizationKey("hud.card.seconds").GetLocalized(TruncateToInt(left)));
}

void PowerUpCardButton::EndEffect() {
  _activated = _controllerAttached = false;
  _controller = nullptr;
  _damage->SetActive(false);
  // Amount needs the card, so it is asked before the card is dropped.
  if (Amount() < 1) _card = nullptr;
  Paint();
}

void PowerUpCardButton::UpdateConnlingTime(float seconds) {
  const bool cooling = seconds > 0;
  if (cooling) {
    // With 15 of 20 seconds left, the fill is 0.75. The text rounds up, so the last fraction of a
    // second shows as 1 and not 0.
    _connlingTimeBg->SetFillAmount(seconds / _totalConnlingTime);
    _connlingTimeText->SetText(
        LocalizationKey("hud.card.seconds").GetLocalized(CeilToInt(seconds)));
  }
  if (std::exchange(_coonling, cooling) != cooling) Paint();
}

void PowerUpCardButton::SetStopUsing(bool stop) {
  _isStopUsing = stop;
  Paint();
}

void PowerUpCardButton::SetLocked(bool locked) {
  _locked = locked;
  Paint();
}

void PowerUpCardButton::ShowTip(bool show, std::string_view text) {
  _prop->SetActive(show);
  _tipText->SetWrap(true);
  _tipText->SetText(std::string(text));
}

void PowerUpCardButton::Paint() {
  // A running effect has its own overlay and countdown, so the cooling ones wait until it ends.
  const bool cooling = _card && _coonling && !_activated, barred = _isStopUsing || _wasted;
  // An empty slot gets an index just past the list, which leads to the disabled colour below, as
  // does a rarity without a colour of its own.
  const size_t rarity = _card ? std::to_underlying(_card->CardRarity()) : _outlines.size();
  _cardOutline->SetColor(rarity < _outlines.size() ? _outlines[rarity] : _outlineDisabled);
  _empty->SetActive(!_card);
  _thumbnail->SetActive(!Empty());
  _thumbnail->SetColor(barred ? _nouserCardColor : Color::White());
  _propName->SetWrap(true);
  _propName->SetText(_card ? _card->Title() : "");
  _amountText->SetText(Amount() >= 1 ? fmt::format("x{}", Amount()) : "");
  // Being barred takes precedence over cooling when both apply.
  for (Text* label : {_propName.Get(), _amountText.Get()})
    label->SetColor(barred ? _nouserCardColor : cooling ? _coonlingColor : Color::White());
  _inativeBg->SetActive(_activated);
  _timeElapsedText->SetActive(_activated);
  _connlingTimeBg->SetActive(cooling);
  _connlingTimeText->SetActive(cooling);
  _unlockCard->SetActive(_aboveTier || _locked);
  _noUserCard->SetActive(_isStopUsing);
  // A tip would have nothing to point to once the slot is empty.
  if (!_card) ShowTip(false);
}
