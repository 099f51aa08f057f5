/*
 * Fills the inventory's cards for tokens and points, and keeps the dot that marks a card as new. A
 * token card stores its item in SetUp, and a tap raises ButtonClicked with that item. Part cards
 * add the dot: SetUp shows it while the notification store holds the card's mark, and a tap
 * removes the mark before the event goes out. The points card takes the same path with a fixed
 * mark name.
 */
#include "garage/rewards/cells/inventory_cards.h"

#include "app/session.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TokenInventoryCard);
REGISTER_COMPONENT(RaffleTicketsInventoryCard);
REGISTER_COMPONENT(PartFinishUpgradeInventoryCard);
REGISTER_COMPONENT(PartUpgradeDiscountInventoryCard);
REGISTER_COMPONENT(PartReduceWaitTimeInventoryCard);
REGISTER_COMPONENT(PointCurrencyRewardItem);
REGISTER_COMPONENT(PointCurrencyInventoryCard);

namespace {

constexpr std::string_view kPointsMark = "PointCurrency";

// A card without a dot neither reads nor clears its mark.
void ShowMark(const Ref<SceneObject>& dot, std::string_view name) {
  if (!dot) return;
  // The id is made from the name, so ShowMark and ClearMark must be given the same name to reach
  // the same entry.
  dot->SetActive(App::InventoryNotification().TryGetValue(InventoryTab::Energies,
                                                          UniqueId::GenerateName({}, name)));
}

void ClearMark(const Ref<SceneObject>& dot, std::string_view name) {
  if (!dot) return;
  App::InventoryNotification().Remove(InventoryTab::Energies, UniqueId::GenerateName({}, name));
  ShowMark(dot, name);
}

}  // namespace

void TokenInventoryCard::Wire(Wiring& w) {
  w.OwnClick([this] {
    // Until SetUp has run, a tap does nothing. The guard also covers overrides of OnClick, whose
    // MarkName may read _item.
    if (_item) OnClick();
  });
  w.StartsHidden(_alert);
}

void TokenInventoryCard::SetUp(std::shared_ptr<TokenItem> item, int amount) {
  _item = std::move(item);
  _icon->SetSprite(_item->Data()->Thumbnail());
  _title->SetText(_item->Title());
  _amount->SetText(Format("x{0}", amount));
}

void PartInventoryCard::SetUp(std::shared_ptr<TokenItem> item, int amount) {
  TokenInventoryCard::SetUp(std::move(item), amount);
  _amount->SetActive(amount > 1);
  // This has to follow the base SetUp, because MarkName may need the new _item.
  UpdateNotification();
}

void PartInventoryCard::OnClick() {
  NotificationClear();
  TokenInventoryCard::OnClick();
}

void PartInventoryCard::RefreshCard() {
  _amount->SetText(std::to_string(App::UserProfile().GetTokenDataAmount(_item->UniqueId())));
}

void PartInventoryCard::UpdateNotification() { ShowMark(_alert, MarkName()); }
void PartInventoryCard::NotificationClear() { ClearMark(_alert, MarkName()); }

void PartReduceWaitTimeInventoryCard::SetUp(std::shared_ptr<TokenItem> item, int amount) {
  PartInventoryCard::SetUp(std::move(item), amount);
  // The base SetUp has just written the plain title, which this replaces with the title and its
  // hours. Data of another class keeps the plain title.
  if (const auto card = _item->Data().As<PartReduceWaitTimeCard>())
    _title->SetText(Format("{0}({1})", card->Title(), Rewards::HoursText(card->ReduceHours())));
}

std::string PartReduceWaitTimeInventoryCard::MarkName() const {
  // The item's id is part of the name, so cards for different items have separate marks.
  return Format("PartReduceWaitTimehInventoryCard_{0}", _item->UniqueId());
}

void PointCurrencyRewardItem::SetUp(int amount) { _amount->SetText(Format("x{0}", amount)); }

void PointCurrencyInventoryCard::Wire(Wiring& w) {
  w.OwnClick(&PointCurrencyInventoryCard::OnClick);
  w.StartsHidden(_alert);
}

void PointCurrencyInventoryCard::SetUp(int amount) {
  PointCurrencyRewardItem::SetUp(amount);
  UpdateNotification();
}

void PointCurrencyInventoryCard::OnClick() {
  NotificationClear();
  HandlerResponses::UserInventoryItem item;
  item.type = HandlerResponses::ConsumableType::PointCurrency;
  ButtonClicked.Raise(item);
}

void PointCurrencyInventoryCard::UpdateNotification() { ShowMark(_alert, kPointsMark); }
void PointCurrencyInventoryCard::NotificationClear() { ClearMark(_alert, kPointsMark); }
