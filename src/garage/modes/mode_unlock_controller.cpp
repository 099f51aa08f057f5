/*
 * Plays the unlocking of a mode: a copy of the card flies from the start point to its place in the
 * row while the real one is hidden. `Init` must come first, as it picks the cards and closes the
 * gap that `PlayCrads` opens again. At the end, or when the window is disabled, the row gets its
 * normal look back.
 */
#include "garage/modes/mode_unlock_controller.h"

#include "app/services.h"
#include "engine/animation/tween.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "garage/modes/mode_item.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(ModeUnlockController);

namespace {

Vector3 CentreOf(const RectTransform& rect) { return Vector3(rect.ScreenRect().Center(), 0); }

}  // namespace

void ModeUnlockController::Init(ModeItem& unlocked, const std::vector<ModeItem*>& row) {
  // Cards left over from an earlier run are put back before the new ones are taken.
  ResetCradsState();
  _unlocked = &unlocked;
  for (ModeItem* card : row) {
    if (card->dataIndex > unlocked.dataIndex) _following.emplace_back(card);
  }
  unlocked.Body().SetActive(false);
  SetGap(0);
  _modeData->Setup(unlocked.ItemData());
  _modeData->Object().SetLocalScale(Vector3(1));
  RectOf(_modeData).SetSize(RectOf(_startPoint).Size());
  RectOf(_modeData).SetAnchoredPosition({0, 0});
}

// The list owns the places of its cells, so the cards move inside them.
void ModeUnlockController::SetGap(float share) {
  for (const Ref<ModeItem>& card : _following) {
    // For a card 300 wide, a share of 0 shifts it 300 to the left, over the hidden card's place;
    // 0.5 shifts it 150, and 1 leaves it at home.
    if (card) card->Body().SetAnchoredX((share - 1) * RectOf(card).Width());
  }
}

void ModeUnlockController::PlayCrads(float duration, Action complete) {
  TweenFloat(*this, 0, 1, duration, [this](float share) { SetGap(share); },
             {.ease = Ease::Linear, .onComplete = std::move(complete)});
}

void ModeUnlockController::PlayUnlockMode(float delay, float duration, Action startMove,
                                          Action complete) {
  const auto fly = [this](float share) {
    // The target's place is read anew at each step, so the copy follows a row that moves, and
    // stops if the card is gone.
    if (!_unlocked) return;
    RectOf(_modeData).SetSize(
        LerpUnclamped(RectOf(_startPoint).Size(), RectOf(_unlocked).Size(), share));
    _modeData->Object().SetPosition(
        LerpUnclamped(CentreOf(RectOf(_startPoint)), CentreOf(RectOf(_unlocked)), share));
  };
  const auto grow = [this](float share) {
    _modeData->Object().SetLocalScale(Vector3(std::lerp(1.0f, ModeItem::SelectedScale, share)));
  };
  Tween(*this, {.delay = delay, .ease = Ease::Linear, .onStart = std::move(startMove)})
      .Append(duration, fly)
      .Append(duration, grow)
      .AppendCallback([this, complete] {
        // The real card reappears before the window closes, so its place is not empty in between.
        ResetCradsState();
        if (complete) complete();
        ui::Sounds().PlayBackWithoutAnimation();
        App::ScreenManager()->Close(this);
      });
}

void ModeUnlockController::ResetCradsState() {
  SetGap(1);
  if (_unlocked) _unlocked->Body().SetActive(true);
  _unlocked = nullptr;
  _following.clear();
}

void ModeUnlockController::OnDisabled() {
  Window::OnDisabled();
  // The tweens are stopped before the row is restored, so that none of their steps or callbacks
  // runs on a disabled window.
  KillTweens(*this);
  ResetCradsState();
}
