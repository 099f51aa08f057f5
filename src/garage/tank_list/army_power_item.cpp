/*
 * Fills a tank's card from its TankFacts and the player's profile, and remembers the tank for the
 * press. OnClick then chooses the destination by whether the card's lock is visible.
 */
#include "garage/tank_list/army_power_item.h"

#include "app/services.h"
#include "app/session.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_info_popup.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/tech_tree/research/tank_skill_info.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ArmyPowerItem);

void ArmyPowerItem::Wire(Wiring& w) { w.OwnClick(&ArmyPowerItem::OnClick); }

void ArmyPowerItem::Setup(std::shared_ptr<TankItem> tank) {
  _tank = std::move(tank);
  const TankFacts facts = DescribeTank(_tank);
  for (const auto& object : _premiumObjects) object->SetActive(facts.isPremium);
  // Multiplying by white at half alpha keeps the hue and halves the opacity.
  _bg->SetColor(facts.bgColor * Color::White().WithAlpha(0.5f));
  _topBg->SetColor(facts.topColor);
  _tankIcon->SetSprite(facts.picture);
  _tankTypeIcon->SetSprite(facts.typeIcon);
  _tankName->SetText(ToUpper(facts.title));
  _tankType->SetText(facts.type);
  _tankTier->SetText(facts.tier);
  _powerValue->SetText(Format("{0:N0}", facts.power));
  // A tank that the player lacks shows 0 points, whatever its item holds.
  const bool owned = App::UserProfile().HasTank(_tank->Data());
  _localPointsAmount->SetText(Format("{0:N0}", owned ? _tank->TechPoints() : 0));
  ShowSkillCells(techCellList, _techCell, *__techCellParent, _tank);
}

void ArmyPowerItem::OnClick() {
  if (!_tank) return;
  // The lock's visibility decides, not the profile, so the owning cell must have switched it
  // before a press.
  if (!_lockedConentObject->ActiveInHierarchy())
    return ui::Get<CustomsStoreWindow>()->Inter(_tank->Data());
  // The preview window is told its tank before its screen is shown.
  ui::Get<TankPreviewListWindow>()->TakeAdvise(_tank->Data());
  App::ScreenManager()->ShowScreen(Screens::TankPreview);
}
