// What the right panel does about the buttons that are scrolled out of view.
#include <algorithm>

#include "app/menu_flags.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/particle_system.h"
#include "engine/input/input.h"
#include "engine/world/world.h"
#include "garage/right_panel/garage_right_panel.h"

namespace {

// The hint points at the first of these that has something.
constexpr RightBarRow kHintOrder[] = {
    RightBarRow::VictoryGift,  RightBarRow::NewFirstPay,  RightBarRow::BountyWar,
    RightBarRow::Gashapon,     RightBarRow::IntegralShop, RightBarRow::Passport,
    RightBarRow::Championship, RightBarRow::SocialFollow, RightBarRow::CumulativeRecharge,
    RightBarRow::PiggyBank,    RightBarRow::BattlePack};

// A button is out of view when its middle is this far above the upper edge, or nearer than this to
// the lower edge.
constexpr float kAboveView = 10, kNearLowerEdge = 50;

}  // namespace

float GarageRightPanel::HeightAboveView(const RightBarButton& button) const {
  const RectTransform& view = _scrollRect->Viewport();
  return view.ScreenToLocal(RectOf(button).ScreenRect().Center()).y - view.LocalRect().Max().y;
}

bool GarageRightPanel::CheckTop(const RightBarButton& button) const {
  return HeightAboveView(button) > kAboveView;
}

bool GarageRightPanel::CheckBottom(const RightBarButton& button) const {
  return _scrollRect->Viewport().Height() + HeightAboveView(button) < kNearLowerEdge;
}

void GarageRightPanel::UpdateEventHint() {
  _waitTime += Time::DeltaTime();
  if (_waitTime < _showTime) return;
  if (!PointAtFirst(&RightBarButton::HasNews, _newEventKey))
    PointAtFirst(&RightBarButton::HasReward, _rewardEventKey);
  _waitTime = 0;
}

bool GarageRightPanel::PointAtFirst(bool (RightBarButton::*condition)(),
                                    const LocalizationKey& text) {
  const auto pointsAt = [&](RightBarButton* button) {
    if (!button || !button->IsActiveAndEnabled()) return false;
    if (!(CheckTop(*button) || CheckBottom(*button)) || !(button->*condition)()) return false;
    SetHintAnim(CheckTop(*button), text);
    return true;
  };
  if (std::ranges::any_of(kHintOrder, [&](RightBarRow row) { return pointsAt(ButtonOf(row)); }))
    return true;
  // The buttons that features have inserted come last.
  for (size_t i = 0; i < _buttons.size(); ++i)
    if (pointsAt(_buttons[i].Get())) return true;
  return false;
}

// The layout's animation starts whenever the hint is switched on, and ends with it faded out.
void GarageRightPanel::SetHintAnim(bool isTop, const LocalizationKey& text) {
  for (const auto& label : {_topTip, _bottomTip}) label->SetText(text.GetLocalized());
  SceneObject& hint = isTop ? *_topAnim : *_bottomAnim;
  hint.SetActive(false);
  hint.SetActive(true);
}

void GarageRightPanel::StopShowEvent() {
  _topAnim->SetActive(false);
  _bottomAnim->SetActive(false);
}

// The keys A and S play the hints. They are a developer's aid, so a player's keys do nothing.
void GarageRightPanel::Test() {
  const Input& input = Service<Input>();
  if (!App::isShowDebugLog() || input.typing) return;
  if (input.Down(Key::A)) SetHintAnim(true, _newEventKey);
  if (input.Down(Key::S)) SetHintAnim(false, _newEventKey);
}

void GarageRightPanel::UpdateActivityEffectInView() {
  const float viewHeight = _scrollRect->Viewport().Height();
  for (const auto& button : _buttons) {
    if (!button || !button->ActiveSelf()) continue;
    const float middle = HeightAboveView(*button), half = RectOf(button).Height() / 2;
    const int id = button->Object().InstanceId();
    if (middle - half >= 0 || viewHeight <= -middle - half) {
      const auto [entry, isNew] = _allHideEffect.try_emplace(id);
      if (!isNew) continue;
      for (auto* effect : button->Object().GetComponentsInChildren<ParticleSystem>()) {
        effect->SetActive(false);
        entry->second.push_back(effect);
      }
    } else if (auto entry = _allHideEffect.extract(id)) {
      for (const auto& effect : entry.mapped())
        if (effect) effect->SetActive(true);
    }
  }
}
