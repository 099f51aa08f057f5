/*
 * Fills a card from one tank, or from the state of the slot when it is one's own and empty. A tap
 * leads from the card to the upgrades of the tank in that slot. The slot index must be set before
 * an empty slot is shown, because the state is looked up by it.
 */
#include "garage/troop/tank_list_item.h"

#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/garage_controllers.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/troop/slot_facts.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/kit/labels.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankListItem);

void TankListItem::Wire(Wiring& w) { w.Click(_tankItemButton, &TankListItem::ShowCustomsStore); }

void TankListItem::SetTankTumbInfo(const std::shared_ptr<TankItem>& tank, bool isOwn) {
  SetActive(tank || isOwn);
  tankMessageGo->SetActive(tank != nullptr);
  unlockTankGo->SetActive(!tank);
  _tankItemButton->SetInteractable(tank && isOwn);
  // The card may have shown a slot under construction before. If that countdown went on, its end
  // would call this method with null and replace the tank.
  ui::StopCountdown(_timeTip);
  if (!tank && !isOwn) return;
  if (tank) {
    const TankFacts facts = DescribeTank(tank);
    _bg->SetColor(facts.tierColor);
    _tankTumb->SetSprite(facts.picture);
    ui::ShowOrHide(*_tankTypeIcon, facts.typeIcon);
    _tankName->SetText(facts.title);
    _tankOrigin->SetText(tank->Data()->Origin());
    _tankType->SetText(facts.type);
    _powerText->SetText(Format("{0:N0}", facts.power));
    _tierText->SetText(Utils::IntToRoman(tank->Tier()));
    const Def<SkillData> skill = tank->EquippedTechSkill();
    _skill->SetActive(skill != nullptr);
    _unequipTech->SetActive(!skill);
    // The icon and name keep their old content here, but they belong to the skill that has just
    // been switched off.
    if (!skill) return;
    _skillIcon->SetSprite(skill->Thumbnail());
    _skillName->SetText(skill->Title());
    return;
  }
  // When the building ends, the card fills itself again. Only one's own slots get this far, so the
  // default for `isOwn` fits.
  ShowEmptySlot(_tankIndex, {_stateIcon, _stateText, _progressText, _timeTip},
                [this] { SetTankTumbInfo(nullptr); });
}

void TankListItem::ShowCustomsStore() {
  User::LocalProfile& player = App::UserProfile();
  // The troop is asked at the moment of the tap, since the tank's data is used below without a
  // further check.
  if (!player.IsEquippedTankByIndex(_tankIndex)) return;
  if (auto* garage = App::GarageControllers()) garage->SelectIndex = _tankIndex;
  ui::Get<CustomsStoreWindow>()->Inter(player.ChangeEquippedTankByIndex(_tankIndex)->Data());
}
