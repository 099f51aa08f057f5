/*
 * Picks the one spot that a new player would tap next, as a pixel and a label. WhatIsAsked tries
 * its sources in a fixed order, and the first that yields a target wins, so windows that demand an
 * answer come before the guide's tips, and the lifted object comes last. Apart from the mask,
 * candidates go through Reach, which asks the event system whether a tap at the control's centre
 * would really land on it.
 */
#include "support/game/newcomer/asked.h"

#include "app/services.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/events/event_system.h"
#include "garage/modes/mode_unlock_controller.h"
#include "garage/quick_equip/gear_option.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "tutorial/guidance/tutorial_overlay.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/windows/hostess_window.h"
#include "tutorial/windows/unlock_function_effects.h"
#include "ui/build.h"
#include "ui/screen_manager.h"

namespace {

template <class Window>
Ref<Window> Shown() {
  const auto window = ui::Find<Window>();
  return window && window->Active() ? window : nullptr;
}

std::optional<Target> ReachPart(const Component& window, std::string_view part, std::string name) {
  SceneObject* object = ui::FindPart(window.Object(), part);
  return object && object->ActiveInHierarchy() ? Reach(*object, std::move(name)) : std::nullopt;
}

// Pages have plenty of buttons, but a question has to be answered.
std::optional<Target> Answer() {
  constexpr std::array kAnswers{
      "_collectButton", "_yesButton",  "_okButton",   "_confirmButton", "_startOpeningButton",
      "_openNowButton", "_openButton", "_claimForHC", "_claimButton",   "_continueButton"};
  const GameScreen::UIScreen* top = App::ScreenManager()->Top();
  if (!top) return {};
  for (const auto& window : top->Windows()) {
    // An appended screen is searched for all ten names, any other for "_collectButton" alone. The
    // search goes window by window, so the order of the names counts within one window:
    // "_yesButton" comes before "_okButton".
    for (const char* name : kAnswers | std::views::take(top->IsAppended() ? 10 : 1)) {
      if (auto target = ReachPart(*window, name, name)) return target;
    }
  }
  return {};
}

std::optional<Target> CardToTakeAlong() {
  const auto cards = Shown<QuickEquipPowerUpCards>();
  if (!cards) return {};
  for (const auto* option : cards->Object().GetComponentsInChildren<PowerUpCardOption>()) {
    if (option->Count() == 0) continue;
    if (auto target = ReachPart(*option, "_equipButton", "card")) return target;
  }
  return {};
}

// A mask that a tap anywhere takes away.
std::optional<Target> MaskButton() {
  if (!ui::Find<TutorialOverlay>()) return {};
  const Button* mask = App::Get<TutorialController>().MaskButtonScreenOrWindow();
  if (!mask->ActiveInHierarchy() || !mask->Clicked.HasHandlers()) return {};
  // Another object may cover part of the mask, so three heights in one column are tried, and the
  // first where the mask itself is hit is taken.
  for (const Vector2& pixel : {Vector2(640, 300), Vector2(640, 700), Vector2(640, 10)}) {
    if (Service<EventSystem>().Hit(pixel) == &mask->Object()) return Target{pixel, "anywhere"};
  }
  return {};
}

}  // namespace

std::optional<Target> Reach(SceneObject& object, std::string name) {
  for (Control* control : object.GetComponentsInChildren<Control>()) {
    if (!control->AcceptsInput() || !control->ActiveInHierarchy()) continue;
    const Vector2 pixel = RectOf(*control).ScreenRect().Center();
    const SceneObject* hit = Service<EventSystem>().Hit(pixel);
    // The hit may be a child of the control, such as its label, so the nearest control above the
    // hit is compared. A control with something else over its centre is passed over.
    if (hit && hit->GetComponentInParent<Control>() == control) return Target{pixel, name};
  }
  return {};
}

std::optional<Target> WhatIsAsked() {
  if (const auto hostess = Shown<HostessWindow>()) {
    for (const char* button : {"_okButton", "_nextMessageButton"}) {
      if (auto target = ReachPart(*hostess, button, "hostess")) return target;
    }
    // While the hostess is up nothing below is tried, even when neither of her buttons can be
    // reached yet.
    return {};
  }
  // No target while either of these is up, so the caller waits instead of tapping something
  // beneath.
  if (Shown<UnlockFunctionEffects>() || Shown<ModeUnlockController>()) return {};
  if (ObtainItemPopupView::IsOnScreen()) {
    const auto popup = ui::Get<ObtainItemPopupView>();
    // A reward that cannot be closed yet also ends the search, which keeps taps away from what
    // lies under it.
    return popup->CanClose() ? ReachPart(*popup, "_closeButton", "collect") : std::nullopt;
  }
  if (auto answer = Answer()) return answer;
  const auto guide = ui::Find<TutorialOverlay>();
  // With several tips up, the order of GuideTipLooks decides. A tip whose control cannot be
  // reached gives way to the next.
  for (const GuideTipLook& look : GuideTipLooks()) {
    SceneObject* control = guide ? guide->TargetOf(look.tip) : nullptr;
    if (look.kind == GuideTipKind::Frame || !control) continue;
    if (look.tip == GuideTip::_adsButtonHandTip) continue;  // He has no time for a video.
    if (auto target = Reach(*control, std::string(EnumName(look.tip)))) return target;
  }
  if (auto card = CardToTakeAlong()) return card;
  if (auto anywhere = MaskButton()) return anywhere;
  SceneObject* lifted = guide ? guide->LiftedObject() : nullptr;
  return lifted ? Reach(*lifted, lifted->name) : std::nullopt;
}
