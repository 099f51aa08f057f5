/*
 * Fills a popup with one row and one badge for each gain step of a tank, and celebrates the steps
 * that have just been reached. Show and the server sync both end in LoadDatas, which redraws
 * everything from the tank, so Setup has to supply a tank first. A new step is first drawn as
 * locked; the Celebrate routine then moves the bar, lights the badges, and has the rows play the
 * change to the unlocked look. Rows and badges share the step's index, and they are kept for reuse
 * when a tank has fewer steps.
 */
#include "garage/attributes/tank_upgrade_attribute_gain_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/attributes/attribute_gain_level_item.h"
#include "profile/local_profile.h"
#include "ui/kit/animate.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/texts/effect_texts.h"
#include "ui/theme.h"

REGISTER_COMPONENT(AttributeGainListItem);
REGISTER_COMPONENT(TankUpgradeAttributeGainPopup);

namespace {

// The full length of a row's meter, which counts the main parts that are far enough for the step.
constexpr int kParts = std::ssize(kMainTankParts);
// Shared by rows and badges: how long each holds its effect before it settles into the completed
// look.
constexpr float kFlashSeconds = 0.5f;

}  // namespace

void AttributeGainListItem::Wire(Wiring& w) { w.StartsHidden(_effect); }

void AttributeGainListItem::Setup(const Look& look) {
  // A step about to be celebrated starts out looking locked, though it is unlocked already. Flash
  // later removes that look.
  const bool locked = look.locked || look.play;
  _levelItem->Setup({.needLevel = look.step.NeedLevel(),
                     .icon = look.step.Thumbnail(),
                     .locked = locked,
                     .maxLevel = look.maxLevel,
                     .bare = true});
  _attributeText->SetText(look.attrStr);
  _descriptionText->SetText(
      look.maxLevel
          ? LocalizationKey("upgrades.gain.lastCondition").GetLocalized()
          : LocalizationKey("upgrades.gain.condition").GetLocalized(look.step.NeedLevel()));
  _progress->Show(look.currPartsProgres, kParts);
  Paint(locked);
}

void AttributeGainListItem::Paint(bool locked) {
  _attributeText->SetColor(locked ? ui::Theme::kText : ui::Theme::kGreen);
}

void AttributeGainListItem::PlayAnim() {
  // A row that is not visible starts no routine and keeps the look that Setup gave it until the
  // next Setup.
  if (ActiveInHierarchy()) Start(Flash());
}

// The row's own delay comes first, so with the defaults it settles 0.7 seconds after PlayAnim.
// Paint(false) undoes the locked colour from Setup while the effect is still showing, and the
// effect goes last.
Routine AttributeGainListItem::Flash() {
  co_await Seconds{_delay};
  _effect->SetActive(true);
  _levelItem->PlaySingleAnim();
  co_await Seconds{kFlashSeconds};
  Paint(false);
  _levelItem->PlaySingleAnimCompleted();
  _effect->SetActive(false);
}

void TankUpgradeAttributeGainPopup::OnCreated() {
  Window::OnCreated();
  App::ServerSyncDone().Bind(this, [this] {
    // A sync before the first Setup has nothing to refresh. Afterwards the popup follows the
    // equipped tank, even if Setup was given another one, and a closed popup only swaps the tank
    // because Show loads the data again.
    if (!_tank) return;
    _tank = App::UserProfile().EquippedTank();
    if (Active()) LoadDatas();
  });
}

void TankUpgradeAttributeGainPopup::Setup(std::shared_ptr<TankItem> tank) {
  _tank = std::move(tank);
}

void TankUpgradeAttributeGainPopup::Show() {
  Window::Show();
  LoadDatas();
}

void TankUpgradeAttributeGainPopup::LoadDatas() {
  if (!_tank) return;
  const AttributeGains& gains = _tank->Data()->UpgradeAttributeGain();
  const auto& steps = gains.AttributeGainList();
  std::vector<size_t> reachedNow;
  int reached = 0;
  for (size_t i = 0; i < steps.size(); ++i) {
    const AttributeGains::AttributeGain& step = steps[i];
    // Rows are added one at a time as the index reaches the end of the list, which works because
    // the loop visits the steps in order from 0.
    if (i == _rows.size()) _rows.push_back(&Instantiate(*_listItem, _listItemParent.Get()));
    const bool locked = AttributeGains::IsLocked(_tank->PartsUpgrades(), step);
    const bool play = gains.NeedPlayEffect(_tank->UniqueId(), _tank->PartsUpgrades(), step);
    // The first step is left out because it sits at the start of the bar. With four steps and the
    // first three unlocked, `reached` is 2 and the bar fills to 2/3, exactly where the third badge
    // stands.
    reached += i > 0 && !locked;
    _rows[i]->SetActive(true);
    _rows[i]->Setup(
        {.step = step,
         .currPartsProgres = AttributeGains::GetCurrentProgres(_tank->PartsUpgrades(), step),
         .locked = locked,
         .maxLevel = i + 1 == steps.size(),
         .attrStr =
             Utils::UpgradeGainEffectText(*_tank->Data(), gains.GetCurrentAttributesChange(step)),
         .play = play});
    ShowBadge(i, step, locked || play);
    if (!play) continue;
    reachedNow.push_back(i);
    // Saved as soon as the step is queued, not when its animation ends, so closing the popup early
    // does not hold the record back.
    gains.SavePlayEffect(_tank->UniqueId(), step, false);
  }
  // Left over from a tank with more steps. ShowBadge ran for each row, so both lists have the same
  // length and one index serves both.
  for (size_t i = steps.size(); i < _rows.size(); ++i) {
    _rows[i]->SetActive(false);
    _badges[i]->SetActive(false);
  }

  _progresSlider->SetActive(steps.size() > 1);
  ShowProgress(static_cast<float>(reached));
  // Ends a celebration left from an earlier load, so that two routines never move the bar at once.
  _celebration.Stop();
  if (!reachedNow.empty()) _celebration = Start(Celebrate(reached, std::move(reachedNow)));
}

// The badges stand evenly along the bar, from its start to its end.
void TankUpgradeAttributeGainPopup::ShowBadge(size_t step,
                                              const AttributeGains::AttributeGain& gain,
                                              bool locked) {
  // Relies on being called with rising indices from 0, as LoadDatas does; a skipped index would
  // leave the list short.
  if (step == _badges.size()) _badges.push_back(&Instantiate(*_levelItem, _levelItemParent.Get()));
  const size_t count = _tank->Data()->UpgradeAttributeGain().AttributeGainList().size();
  // Four steps stand at 0, 1/3, 2/3 and 1. A lone step goes to the middle, which also avoids
  // dividing by zero.
  const float place = count > 1 ? static_cast<float>(step) / static_cast<float>(count - 1) : 0.5f;
  AttributeGainLevelItem& badge = *_badges[step];
  badge.SetActive(true);
  badge.Setup({.needLevel = gain.NeedLevel(),
               .icon = gain.Thumbnail(),
               .locked = locked,
               .maxLevel = step + 1 == count,
               .bare = true});
  RectTransform& rect = RectOf(badge.Object());
  // Equal anchors pin the badge to one point of its parent, and the zero offset keeps it there
  // when the bar's width changes.
  rect.SetAnchorMin({place, 0.5f});
  rect.SetAnchorMax({place, 0.5f});
  rect.SetAnchoredPosition({});
}

// The first gain stands at the start of the bar, so it doesn't move it.
void TankUpgradeAttributeGainPopup::ShowProgress(float reached) {
  const auto count = std::ssize(_tank->Data()->UpgradeAttributeGain().AttributeGainList());
  _progresSlider->ShowShare(count > 1 ? reached / static_cast<float>(count - 1) : 1);
}

// The bar runs through the new steps, and lights each badge that it passes. Then all their rows
// light up.
Routine TankUpgradeAttributeGainPopup::Celebrate(int reached, std::vector<size_t> steps) {
  const int count = std::ssize(steps);
  // Goes back one place for each new step. The clamp matters when the first step is among them: it
  // is missing from `reached`, so reached 0 with one new step would give -1.
  const auto start = static_cast<float>(std::max(reached - count, 0));
  const float duration = _duration * static_cast<float>(count);
  size_t lit = 0;
  for (float time = 0; lit < steps.size(); time += Time::DeltaTime()) {
    const float shown =
        std::lerp(start, static_cast<float>(reached), std::min(time / duration, 1.0f));
    ShowProgress(shown);
    // With reached 3 and new steps 2 and 3, the bar runs from 1 to 3 in 1.2 seconds by default,
    // lighting badge 2 at 0.6 and badge 3 at the end. The time check lights whatever remains once
    // the run is over, so the loop ends even if a step lies beyond `reached`.
    while (lit < steps.size() && (time >= duration || shown >= static_cast<float>(steps[lit])))
      _badges[steps[lit++]]->PlaySingleAnim();
    co_await NextFrame{};
  }
  ShowProgress(static_cast<float>(reached));
  for (const size_t step : steps) _rows[step]->PlayAnim();
  co_await Seconds{kFlashSeconds};
  for (const size_t step : steps) _badges[step]->PlaySingleAnimCompleted();
}
