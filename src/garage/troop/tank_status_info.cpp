#include "garage/troop/tank_status_info.h"

#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/base/pending.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "profile/local_profile.h"
#include "ui/kit/rarity.h"

REGISTER_COMPONENT(TankStatusInfo);

void TankStatusInfo::Show() {
  const User::LocalProfile& player = App::UserProfile();
  const auto tank = player.IsEquippedTankByIndex(slot) ? player.EquippedTanks()[slot] : nullptr;
  _equipped->SetActive(tank != nullptr);
  _empty->SetActive(!tank);
  if (!tank) {
    const bool locked =
        TankSlotBuildFactoryManager::GetTankSlotStatus(slot) != TankSlotStatus::Unlocked;
    _lock->SetActive(locked);
    _emptyText->SetText(
        LocalizationKey(locked ? "levelSelect.lockedSlot" : "levelSelect.noTank").GetLocalized());
    return;
  }
  _face->SetColor(
      ui::ColorOf(tank->Data()->RequiresPremium() ? ui::Rarity::Legendary : ui::Rarity::Rare));
  _picture->SetSprite(tank->GarageTumbnail());
  _title->SetText(tank->Title());
  _tier->SetText(Utils::IntToRoman(tank->Tier()));
  _power->SetText(Utils::MinifyLong(UIAttributes::CurrentTankPower(tank->Mass(), *tank)));
  _first->SetActive(slot == player.EquippedTankIndex());
}

void TankStatusInfo::Dismiss() { Pending("the troop editor"); }
void TankStatusInfo::TryOpenClaimPopup() { Pending("the troop editor"); }
void TankStatusInfo::SetBountyWarChampionshipInfo() { Pending("the bounty war"); }
void TankStatusInfo::RefreshBountyWarInfos() { Pending("the bounty war"); }
