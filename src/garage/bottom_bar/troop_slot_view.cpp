#include "garage/bottom_bar/troop_slot_view.h"

#include "core/text/amount_texts.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/base/pending.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/dry_controller_tank_item.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "garage/troop/tank_troop_index.h"
#include "ui/theme.h"

REGISTER_COMPONENT(TroopTankCard);
REGISTER_COMPONENT(TroopSlotView);

namespace {

// The icon and the text of a slot without a tank.
std::pair<std::string_view, std::string> DescribeVacancy(int slot) {
  const auto text = [](const char* key, const auto&... parameters) {
    return LocalizationKey(key).GetLocalized(parameters...);
  };
  switch (TankSlotBuildFactoryManager::GetTankSlotStatus(slot)) {
    case TankSlotStatus::Locked: {
      const auto lacks = TankSlotBuildFactoryManager::GetUnlockData(slot);
      return {"lock", lacks.rank ? text("troop.needsRank", lacks.rank->Title())
                                 : text("troop.needsBattles", lacks.battleTotal)};
    }
    case TankSlotStatus::CanUnlock:
      return {"unlock", text("troop.canBuild")};
    case TankSlotStatus::Unlocking:
      Pending("the troop editor");  // Its status bar counts down here, and claims the slot.
      return {"hourglass", text("troop.building")};
    case TankSlotStatus::CanClaim:
      return {"done", text("troop.built")};
    case TankSlotStatus::Unlocked:
      break;
  }
  return {"tank", text("troop.empty")};
}

}  // namespace

void TroopTankCard::Setup(std::shared_ptr<TankItem> tank) {
  _tank = std::move(tank);
  if (!_tank) return;
  _picture->SetSprite(_tank->GarageTumbnail());
  _name->SetText(_tank->Title());
  _tier->SetText(Utils::IntToRoman(_tank->Tier()));
  _power->SetText(Utils::MinifyLong(UIAttributes::CurrentTankPower(_tank->Mass(), *_tank)));
}

void TroopSlotView::Wire(Wiring& w) {
  w.Needs<TankTroopIndex>();
  w.Needs<DryControllerTankItem>();
  w.StartsHidden(selectEffect, troopSelect, claimTip, upgradeTip, editorContent, exChangeButton);
}

void TroopSlotView::Setup(int slot, const std::shared_ptr<TankItem>& tank) {
  GetComponent<TankTroopIndex>()->_index = slot;
  card->SetActive(tank != nullptr);
  card->Setup(tank);
  _vacancy->SetActive(!tank);
  if (tank) return;
  auto [icon, text] = DescribeVacancy(slot);
  _stateIcon->SetSprite(ui::Theme::Icon(icon));
  _stateText->SetText(std::move(text));
}
