/*
 * Draws one part's row in the upgrade list and keeps its marks up to date. The owner calls
 * `SetType` first and then `RefreshItem` or `RefreshItemLocked`, depending on whether the player
 * has the tank. Marks are set from two sides: by the events of `StoreWarningsController`, which
 * reach every row and are filtered by part, and by the row's own look through the orders. A click
 * just raises `EventItemSelected`; the highlight changes when the owner calls `Selected`.
 */
#include "garage/upgrades/upgrade_item_list.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "commerce/store/cards/discount_tag.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/upgrades/store_warnings_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"

REGISTER_COMPONENT(UpgradeItemList);

namespace {

// A tank without a second weapon has no name for it.
std::string NameOf(const TankPart& part) {
  const std::string name = part.Title();
  return name.empty() ? LocalizationKey("part.accessoryWeapon").GetLocalized() : name;
}

// The path is built from the enum's name with a small first letter: `AccessoryWeapon` gives
// "sprites/parts/accessoryWeapon". Renaming a value therefore needs the sprite renamed too.
Asset<Sprite> PictureOf(TankPartName part) {
  std::string name(EnumName(part));
  name[0] = static_cast<char>(std::tolower(name[0]));
  return "sprites/parts/" + name;
}

}  // namespace

void UpgradeItemList::Wire(Wiring& w) {
  w.Click(_button, &UpgradeItemList::OnSelected);
  w.StartsHidden(_bgSelect, _deliveredWarning, _buyableWarning, _upgradingWarning, _lockMask,
                 unlockForAccessoryWeapon);
}

void UpgradeItemList::OnCreated() {
  auto& warnings = App::Get<StoreWarningsController>();
  // Makes a handler that switches one mark. It reads `_upgradeType` when the event comes, so
  // binding before `SetType` does no harm.
  const auto shows = [this](const Ref<SceneObject>& mark, bool shown) {
    return [this, mark, shown](TankPartName part) {
      if (part == _upgradeType) mark->SetActive(shown);
    };
  };
  warnings.UpgradeDelivered.Bind(this, shows(_deliveredWarning, true));
  warnings.UpgradeClaimed.Bind(this, shows(_deliveredWarning, false));
  warnings.CanBuyUpgrade.Bind(this, shows(_buyableWarning, true));
  warnings.CantBuyUpgrade.Bind(this, shows(_buyableWarning, false));
  // The mark belonged to the previous tank. If the new one has a delivered upgrade for this part,
  // the controller's next check turns the mark on again.
  warnings.EquippedTankChanged.Bind(this, [this] { _deliveredWarning->SetActive(false); });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.Orders().StateChanged.Bind(this, [this](auto&) { CheckDeliveredWarning(); });
  });
}

void UpgradeItemList::SetType(TankPartName part) {
  _upgradeType = part;
  _picture->SetSprite(PictureOf(part));
}

void UpgradeItemList::OnSelected() {
  // The mask doubles as the record that the tank has no second weapon. A weapon that exists but is
  // not yet unlocked can still be selected.
  if (_lockMask->ActiveSelf()) {
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("upgrades.noWeapon").GetLocalized());
  }
  ui::Sounds().PlaySelectUpgrade();
  EventItemSelected.Raise(*this);
}

void UpgradeItemList::RefreshItem() {
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  if (!tank) return;
  const TankPartLevels& levels = tank->PartsUpgrades();
  const int level = levels[_upgradeType];
  // Null at the highest level, which also clears the discount tag below.
  _buyableUpgrade = levels.CanUpgrade(_upgradeType, level + 1)
                        ? tank->GetBuyablePartUpgrade(_upgradeType, level + 1)
                        : nullptr;
  _upgradeName->SetText(NameOf(tank->Parts()[_upgradeType]));
  ShowLevel(level, levels.GetMaxLevel(_upgradeType));
  _discountTag->SetUp(_buyableUpgrade ? _buyableUpgrade->StoreInfo().Discount().get() : nullptr);
  // Restores the normal look first, as the row is reused and may have shown a tank that is not
  // owned. `RefreshWeapon` then overrides it for its own part.
  unlockForAccessoryWeapon->SetActive(false);
  alertContent->SetActive(true);
  if (_upgradeType == TankPartName::AccessoryWeapon) RefreshWeapon(*tank);
  _upgradingWarning->SetActive(false);
  CheckDeliveredWarning();
}

void UpgradeItemList::ShowLevel(int level, int highest) {
  // Levels count from 0 inside and from 1 on screen: level 3 of 10 reads as 4 and fills 0.3 of the
  // bar. A highest level of 0 leaves the bar empty instead of dividing by zero.
  _levelText->SetText(LocalizationKey("upgrades.level").GetLocalized(level + 1));
  _levelBar->SetFillAmount(highest > 0 ? static_cast<float>(level) / static_cast<float>(highest)
                                       : 0);
}

// Not every tank carries a second weapon, and it is unlocked by the other parts' levels.
void UpgradeItemList::RefreshWeapon(const TankItem& tank) {
  // There are three cases: without a weapon the mask covers the row; with a locked one the unlock
  // hint replaces the level; with an unlocked one the level and marks show.
  const bool has = tank.Data()->AccessoryWeaponType() != AccessoryWeapon::Null;
  const bool locked = has && !tank.AccessoryWeaponUnlock();
  _picture->SetSprite(tank.Data()->AccessoryWeaponThumbnail()
                          ? tank.Data()->AccessoryWeaponThumbnail()
                          : PictureOf(TankPartName::AccessoryWeapon));
  _lockMask->SetActive(!has);
  unlockForAccessoryWeapon->SetActive(locked);
  alertContent->SetActive(has && !locked);
  _levelText->SetActive(has && !locked);
}

// Works from the definition alone, since the player has no item of this tank. The row then has
// nothing to buy, and its marks are hidden together with `alertContent`.
void UpgradeItemList::RefreshItemLocked(const Def<TankData>& tank) {
  _buyableUpgrade = nullptr;
  ShowLevel(0, tank->Parts()[_upgradeType].Count());
  _upgradeName->SetText(NameOf(tank->Parts()[_upgradeType]));
  _discountTag->SetUp(nullptr);
  alertContent->SetActive(false);
}

bool UpgradeItemList::CheckDeliveredWarning() {
  const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank();
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(order->Buyable().get());
    // Only the equipped tank's own item matches, and the first matching order decides for the row.
    if (!upgrade || upgrade->PartName() != _upgradeType || upgrade->Tank() != tank) continue;
    // An order has one state, so at most one of the two marks is on.
    _upgradingWarning->SetActive(order->State() == OrderState::PendingDelivery);
    _deliveredWarning->SetActive(order->State() == OrderState::Delivered);
    return !order->IsFinished();
  }
  // Without a matching order both marks go out, which also clears what an earlier order left
  // behind.
  _upgradingWarning->SetActive(false);
  _deliveredWarning->SetActive(false);
  return false;
}

void UpgradeItemList::Selected(bool selected) {
  _bgSelect->SetActive(selected);
  _levelText->SetColor(selected ? Color::White() : ui::Theme::kFaint);
}
