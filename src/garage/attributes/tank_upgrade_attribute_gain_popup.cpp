#include "garage/attributes/tank_upgrade_attribute_gain_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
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

constexpr int kParts = std::ssize(kMainTankParts);
constexpr float kFlashSeconds = 0.5f;

}  // namespace

void AttributeGainListItem::Wire(Wiring& w) { w.StartsHidden(_effect); }

void AttributeGainListItem::Setup(const Look& look) {
  const bool locked = look.locked || look.play;
  _levelItem->Setup({.needLevel = look.step.NeedLevel(),
                     .icon = look.step.Thumbnail(),
                     .locked = locked,
                     .maxLevel = look.maxLevel,
                     .bare = true});
  _attributeText->SetText(look.attrStr);
  _descriptionText->SetText(
      LocalizationKey("upgrades.gain.condition").GetLocalized(look.step.NeedLevel()));
  _progress->Show(look.currPartsProgres, kParts);
  Paint(locked);
}

void AttributeGainListItem::Paint(bool locked) {
  _attributeText->SetColor(locked ? ui::Theme::kText : ui::Theme::kGreen);
}

void AttributeGainListItem::PlayAnim() {
  if (ActiveInHierarchy()) Start(Flash());
}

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
  std::vector<Ref<AttributeGainListItem>> reachedNow;
  int reached = 0;
  for (size_t i = 0; i < steps.size(); ++i) {
    const AttributeGains::AttributeGain& step = steps[i];
    if (i == _rows.size()) _rows.push_back(&Instantiate(*_listItem, _listItemParent.Get()));
    const bool locked = AttributeGains::IsLocked(_tank->PartsUpgrades(), step);
    const bool play = gains.NeedPlayEffect(_tank->UniqueId(), _tank->PartsUpgrades(), step);
    reached += !locked;
    _rows[i]->SetActive(true);
    _rows[i]->Setup(
        {.step = step,
         .currPartsProgres = AttributeGains::GetCurrentProgres(_tank->PartsUpgrades(), step),
         .locked = locked,
         .maxLevel = i + 1 == steps.size(),
         .attrStr =
             Utils::UpgradeGainEffectText(*_tank->Data(), gains.GetCurrentAttributesChange(step)),
         .play = play});
    if (!play) continue;
    reachedNow.push_back(_rows[i]);
    gains.SavePlayEffect(_tank->UniqueId(), step, false);
  }
  for (size_t i = steps.size(); i < _rows.size(); ++i) _rows[i]->SetActive(false);

  _progresSlider->SetActive(steps.size() > 1);
  _progresSlider->Show(reached, std::ssize(steps));
  _celebration.Stop();
  if (!reachedNow.empty()) _celebration = Start(Celebrate(reached, reachedNow));
}

// The bar passes the new steps one after another, and each row lights up in its turn.
Routine TankUpgradeAttributeGainPopup::Celebrate(int reached,
                                                 std::vector<Ref<AttributeGainListItem>> rows) {
  const int total = std::ssize(_tank->Data()->UpgradeAttributeGain().AttributeGainList());
  int shown = reached - static_cast<int>(rows.size());
  _progresSlider->Show(shown, total);
  for (const Ref<AttributeGainListItem>& row : rows) {
    co_await Seconds{_duration};
    _progresSlider->Show(++shown, total);
    if (row) row->PlayAnim();
  }
}
