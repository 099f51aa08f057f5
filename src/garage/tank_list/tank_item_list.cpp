/*
 * Draws one tank's cell and keeps it current while its list is open. Setup redraws everything from
 * a tank item, and Refresh repeats it when the cell's own tank becomes equipped; narrower handlers
 * redraw just the tech points or the discount when their events fire. Setup stores the tank before
 * it calls them, because they read it from the cell. A tap clears the new-tank tip, tells the list
 * through EventItemSelected, and then updates the bottom bar if there is one.
 */
#include "garage/tank_list/tank_item_list.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/store/cards/discount_tag.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/tank_list/new_tanks.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankItemList);

namespace {

// Parts declared Optional may be absent from a layout. These helpers let the same Setup serve
// cells with and without them.
template <class T>
void ShowIfPresent(const Ref<T>& part, bool shown) {
  if (part) part->SetActive(shown);
}

void ColorIfPresent(const Ref<Image>& part, Color color) {
  if (part) part->SetColor(color);
}

}  // namespace

void TankItemList::Wire(Wiring& w) {
  w.OwnClick(&TankItemList::OnSelected);
  w.StartsHidden(_selectGo, _newTankTip, _swtichTankTutorialStepTwo);
  for (const auto& highlight : _highlightObjs) w.StartsHidden(highlight);
}

void TankItemList::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.EquippedTankChanged.Bind(this, &TankItemList::Equipped);
    profile.Discounts().Changed.Bind(this, &TankItemList::ShowDiscount);
    // The item in `_own` comes from the previous profile's inventory, so it is looked up again. A
    // cell that has not been set up has no tank to look up.
    if (_tank) ShowOwnPoints();
  });
  App::SpecialRemoteOfferManager().DiscountsOfferRefreshed.Bind(this, &TankItemList::ShowDiscount);
}

void TankItemList::Equipped() {
  const auto& equipped = App::UserProfile().EquippedTank();
  // Tanks are compared by id because one tank can have several item objects: the preview page, for
  // one, gives its cells items from CreateItem.
  if (_tank && equipped && equipped->UniqueId() == _tank->UniqueId()) Refresh();
}

// The argument is taken by value, so Refresh can pass `_tank` itself and the move is still sound.
void TankItemList::Setup(std::shared_ptr<TankItem> tank) {
  _tank = std::move(tank);
  const User::LocalProfile& profile = App::UserProfile();
  const Def<TankData> data = _tank->Data();
  // For an owned tank the figures come from the item that FirstOrCreate yields, not from the one
  // passed in, which may have been created just for the list.
  const std::shared_ptr<TankItem> own = profile.HasTank(data) ? FirstOrCreate(data) : _tank;
  const bool owned = profile.HasTank(data);
  const TankFacts facts = DescribeTank(own);

  ShowIfPresent(_notUnlocked, !owned);
  _tankTumb->SetSprite(facts.picture);
  _tankName->SetText(ToUpper(facts.title));
  if (_onNameColor) _tankName->SetColor(facts.topColor);
  _tankTier->SetText(facts.tier);
  _powerValue->SetText(Format("{0:N0}", facts.power));
  ShowOwnPoints();

  // Any one of these locks the tank, but ownership overrides them: a premium tank without VIP
  // shows the lock until the player has it. The image must be set before ShowDiscount runs, which
  // reads the lock from it.
  const bool locked = !IsObtainable(*data) || data->SpecialAcquisitionTank() ||
                      (facts.isPremium && !profile.HasVip());
  _lockImage->SetActive(locked && !owned);
  ShowIfPresent(_premiumImage, facts.isPremium);
  ShowIfPresent(_eightTierBg, facts.isHighTier);
  ColorIfPresent(_bgSelected, facts.tierColor);
  ColorIfPresent(_bottomBar, facts.topColor);
  ColorIfPresent(_premiumBG, facts.bgColor);
  ShowDiscount();
  if (const Def<RankData> rank = own->UnlockedRank()) {
    if (_badge) _badge->SetSprite(rank->Sprite());
    if (_badgeText) _badgeText->SetText(rank->Title());
  }
  // Any slot of the troop counts, not just the current one. Slots can be empty, hence the null
  // test.
  ShowIfPresent(_troop, std::ranges::any_of(profile.EquippedTanks(), [&](const auto& equipped) {
                  return equipped && equipped->UniqueId() == _tank->UniqueId();
                }));
  // A pooled cell may still carry the highlight of the tank it showed before.
  HideHighlight();
  NewTankTips();
}

// Research spends them while the list is open.
void TankItemList::ShowOwnPoints() {
  if (!_localPointsAmount) return;
  // The cell may have moved on to another tank, so it stops listening to the old item before it
  // looks up the new one.
  if (_own) _own->TechPointsChanged.RemoveAll(this);
  _own = App::UserProfile().Inventory().Find<TankItem>(_tank->Data()->UniqueId());
  ShowIfPresent(_ownPoints, _own != nullptr);
  // A tank that the player lacks has no item in the inventory and shows 0.
  _localPointsAmount->SetText(Format("{0:N0}", _own ? _own->TechPoints() : 0));
  if (_own) _own->TechPointsChanged.Bind(this, &TankItemList::ShowOwnPoints);
}

// A sale may begin or end while the list is open.
void TankItemList::ShowDiscount() {
  if (!_discountTag || !_tank) return;
  const Def<TankData> data = _tank->Data();
  const BuyableInfo price = _tank->StoreInfo();
  // True for a tank that has a shred price but whose main currency is not HardTankShred; it gets
  // no discount tag.
  const bool inShreds =
      price.TankShredCurrency().HasValue() && price.Currency() != Currency::HardTankShred;
  const bool hidden = _lockImage->Object().ActiveSelf() || App::UserProfile().HasTank(data) ||
                      inShreds || !data->ActivityRequirements().empty();
  const std::shared_ptr<const IDiscount> discount = hidden ? nullptr : price.Discount();
  // The tag is also told when there is no discount, with null, so that it hears of a sale that has
  // ended.
  _discountTag->SetUp(discount.get());
}

void TankItemList::NewTankTips() {
  ShowIfPresent(_newTankTip, _tank && NewTanks::IsNew(*_tank->Data()));
}

void TankItemList::SaveLockedLocalTankData() {
  if (!_tank) return;
  NewTanks::MarkSeen(*_tank->Data());
  NewTankTips();
}

void TankItemList::Selected(bool selected) {
  // This changes the space that the layout gives the cell, from 212 by 108 to 216 by 112 by
  // default. The preview page scales the object separately.
  Object().GetOrAddComponent<LayoutElement>().SetPreferredSize(selected ? _selectedSize : _size);
  _selectGo->SetActive(selected);
}

void TankItemList::OnSelected() {
  ui::Sounds().PlaySelectTank();
  // The tank is marked as seen before the event goes out, so listeners find the tip already
  // updated.
  SaveLockedLocalTankData();
  EventItemSelected.Raise(*this);
  const auto bar = ui::Find<GarageBottonBar>();
  if (!bar) return;
  bar->ResetExChangeButton();
  const auto& troop = App::UserProfile().EquippedTanks();
  // All slots are written again, and an empty one is passed on as null.
  for (int slot = 0; slot < std::ssize(troop); ++slot) bar->ShowTankTroopInfo(slot, troop[slot]);
}

void TankItemList::SetTechTree() {
  if (!_tank) return;
  // Both windows are prepared before the screen opens, so it appears with this tank.
  ui::Get<CustomsStoreWindow>()->IsTechButtonInter = true;
  ui::Get<TechTreeWindow>()->SetUp(_tank);
  App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
}

void TankItemList::ShowHighlight() {
  for (const auto& highlight : _highlightObjs) highlight->SetActive(true);
}

void TankItemList::HideHighlight() {
  for (const auto& highlight : _highlightObjs) highlight->SetActive(false);
}
