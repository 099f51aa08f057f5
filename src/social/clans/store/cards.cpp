// The clan's cards: a flag and a decoration for each tank of the troop. Nothing is kept here, so a
// card is gone the moment it expires.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/requests/clan_store.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/tanks/tank_item.h"
#include "garage/customs/decorate_window.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

namespace {

using HandlerResponses::Clans::ClanUserCard;
using HandlerResponses::Clans::StoreCardInfo;

// Answers which clan cards the player owns and which slot wears them, filtering the clan's lists
// anew on each call. A slot is an index into the profile's equipped tanks. A change goes from
// `ApplyClanCard` to the server, and the cards in its answer are merged into `userCards`. After
// that `InitClanCardAttribute` puts the cards on the tanks and tells the listeners. Worn cards can
// be found only while the clan's store is loaded, whereas ownership needs just the clan.
std::vector<ClanUserCard> ActiveOf(std::vector<ClanUserCard> cards) {
  std::erase_if(cards, [](const ClanUserCard& card) { return !card.Active(); });
  return cards;
}

// A card without a slot is treated as one with `kNoSlot`. Slot 0 is the first tank and counts as
// worn.
bool IsWorn(const ClanUserCard& card) { return card.slot.value_or(SocialCardItem::kNoSlot) >= 0; }

}  // namespace

// When the player leaves the clan, its cards have no effect any more. When another tank is put into
// a slot, it gets the slot's cards.
void ClanStoreManager::OnCreated() {
  // A change of clan also raises `UserCardsRefreshed`. A change of tank does not, because the
  // cards themselves stay the same.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanChanged.Bind(this, &ClanStoreManager::InitClanCardAttribute);
    profile.EquippedTankChanged.Bind(this, &ClanStoreManager::PutCardsOnTanks);
  });
}

// Returns a filtered copy, so the clan's own list still holds the expired records.
std::vector<ClanUserCard> ClanStoreManager::ClanUserCards() const {
  return OwnClan() ? ActiveOf(OwnClan()->userCards) : std::vector<ClanUserCard>();
}

std::vector<ClanUserCard> ClanStoreManager::ClanAllCards() const {
  return OwnClan() ? ActiveOf(OwnClan()->clanAllCards) : std::vector<ClanUserCard>();
}

// The pointer leads into the clan's data. Fetch it anew for each use and don't keep it, since the
// clan may be replaced.
auto ClanStoreManager::ClanStore() const -> const ClanStoreState* {
  return OwnClan() && OwnClan()->store ? &*OwnClan()->store : nullptr;
}

bool ClanStoreManager::EnableClanCard() const { return OwnClan() != nullptr; }

// A card bought again can have an expired record beside the new one. Searching only the active
// cards finds the right one.
std::optional<ClanUserCard> ClanStoreManager::CardWith(UniqueId cardId) const {
  const std::vector<ClanUserCard> cards = ClanUserCards();
  const auto found = std::ranges::find(cards, cardId, &ClanUserCard::cardId);
  return found == cards.end() ? std::nullopt : std::optional(*found);
}

bool ClanStoreManager::IsOwnerClanCard(UniqueId cardId) const {
  return CardWith(cardId).has_value();
}

// A card that has no slot value equals no number at all, so this is false for it whatever `slot`
// is.
bool ClanStoreManager::IsEquipClanCard(UniqueId cardId, int slot) const {
  const auto card = CardWith(cardId);
  return card && card->slot == slot;
}

// True only when another tank wears the card. A card that nobody wears gives false, as does one in
// this very slot.
bool ClanStoreManager::IsEquipClanCardOther(UniqueId cardId, int slot) const {
  const auto card = CardWith(cardId);
  return card && IsWorn(*card) && card->slot != slot;
}

bool ClanStoreManager::IsOwnerAndNoEquip(UniqueId cardId) const {
  const auto card = CardWith(cardId);
  return card && !IsWorn(*card);
}

bool ClanStoreManager::IsUseClanCard(UniqueId cardId) const {
  const auto card = CardWith(cardId);
  return card && IsWorn(*card);
}

// Without a `kind` both flags and decorations count. It goes through the store's catalogue, so an
// owned card that is not listed there is ignored.
bool ClanStoreManager::AnyOwnerAndNoEquip(std::optional<ClanItemType> kind) const {
  return std::ranges::any_of(App::Clan().Store().cards, [&](const auto& card) {
    return (!kind || card->Type() == *kind) && IsOwnerAndNoEquip(IdOf(card));
  });
}

// Works for cards the player doesn't own, and before the store is loaded: the part that is unknown
// is passed as null. `GetCurrentEquipClanCards` is stricter and needs both.
auto ClanStoreManager::ItemOf(const Def<SocialCardItemData>& card) const -> CardItemPtr {
  const auto own = CardWith(IdOf(card));
  const StoreCardInfo* buyers = nullptr;
  if (const ClanStoreState* store = ClanStore()) {
    const auto found = std::ranges::find(store->cardInfos, IdOf(card), &StoreCardInfo::id);
    if (found != store->cardInfos.end()) buyers = &*found;
  }
  return card->CreateItem(own ? &*own : nullptr, buyers);
}

// Empty until the store is loaded, even if cards are worn. The tanks therefore get their cards
// only when `PutCardsOnTanks` runs with the store present.
auto ClanStoreManager::GetCurrentEquipClanCards(int slot) const -> std::vector<CardItemPtr> {
  std::vector<CardItemPtr> worn;
  const ClanStoreState* store = ClanStore();
  if (!store) return worn;
  for (const ClanUserCard& own : ClanUserCards()) {
    const auto& cards = App::Clan().Store().cards;
    const auto card =
        std::ranges::find(cards, own.cardId, [](const auto& one) { return IdOf(one); });
    const auto buyers = std::ranges::find(store->cardInfos, own.cardId, &StoreCardInfo::id);
    // Besides the slot, the card must be in the catalogue and have a buyers' record, because the
    // item is made from all three.
    if (own.slot == slot && card != cards.end() && buyers != store->cardInfos.end())
      worn.push_back((*card)->CreateItem(&own, &*buyers));
  }
  return worn;
}

// Takes the first match, which relies on `ApplyClanCard` keeping one card of each kind in a slot.
// Null means that the slot has none.
auto ClanStoreManager::EquippedOf(ClanItemType kind, int slot) const -> CardItemPtr {
  for (const CardItemPtr& card : GetCurrentEquipClanCards(slot))
    if (card->Data()->Type() == kind) return card;
  return nullptr;
}

auto ClanStoreManager::EquipClanCardFlag(int slot) const -> CardItemPtr {
  return EquippedOf(ClanItemType::Flag, slot);
}

auto ClanStoreManager::EquipClanCardDecorate(int slot) const -> CardItemPtr {
  return EquippedOf(ClanItemType::Decorate, slot);
}

// The kind travels as text, and everything that is not a flag is sent as "decorate".
HandlerResponses::ClanUserCardSetInfo ClanStoreManager::GetClanUserCardSetInfo(
    const SocialCardItemData& card, int slot) {
  return {card.UniqueId(), slot, card.Type() == ClanItemType::Flag ? "flag" : "decorate"};
}

// A tank wears one card of each kind, so the one before goes off first.
void ClanStoreManager::ApplyClanCard(const CardItemPtr& card, int slot) {
  if (!card) return;
  std::vector<HandlerResponses::ClanUserCardSetInfo> infos;
  // A negative slot takes the card off, so there is nothing to replace. If slot 1 wears flag 7 and
  // gets flag 9, the list is flag 7 with `kNoSlot`, then flag 9 with slot 1.
  const CardItemPtr before = slot < 0 ? nullptr : EquippedOf(card->Data()->Type(), slot);
  // A card put on again in its own slot must not be taken off first.
  if (before && before->IsActive() && before->UniqueId() != card->UniqueId())
    infos.push_back(GetClanUserCardSetInfo(*before->Data(), SocialCardItem::kNoSlot));
  infos.push_back(GetClanUserCardSetInfo(*card->Data(), slot));
  SetClanUserCard(infos);
}

// Nothing changes locally until the server has answered. The request carries all changes together,
// so a swap is one call.
void ClanStoreManager::SetClanUserCard(
    const std::vector<HandlerResponses::ClanUserCardSetInfo>& infos) {
  App::SetClanUserCard(infos)->OnFinished(this, [this](auto& request) {
    const auto changed = request.ResultOr(nullptr);
    // A failed request, an empty answer or a clan left in the meantime keeps the cards as they
    // were.
    if (!changed || changed->empty() || !OwnClan()) return;
    std::vector<ClanUserCard>& own = OwnClan()->userCards;
    for (const ClanUserCard& card : *changed) {
      // Only an active record is overwritten. If the player has just an expired one, the changed
      // card is added beside it.
      const auto known = std::ranges::find_if(
          own, [&](const ClanUserCard& one) { return one.Active() && one.cardId == card.cardId; });
      known == own.end() ? own.push_back(card) : void(*known = card);
    }
    // Must come after the merge, because it reads the worn cards back from `userCards`.
    InitClanCardAttribute();
  });
}

// The tanks come first, so that listeners to the event already find them with their new cards.
void ClanStoreManager::InitClanCardAttribute() {
  PutCardsOnTanks();
  UserCardsRefreshed.Raise();
}

void ClanStoreManager::PutCardsOnTanks() {
  const auto profile = User::LocalProfile::Current();
  if (!profile) return;
  // Sets both kinds on each tank, even when the result is null. That is what removes a card that
  // was taken off, has expired or belonged to a former clan.
  for (int slot = 0; slot < std::ssize(profile->EquippedTanks()); ++slot) {
    const std::shared_ptr<TankItem>& tank = profile->EquippedTanks()[slot];
    if (!tank) continue;
    tank->SetEquippedClanCardFlag(EquipClanCardFlag(slot));
    tank->SetEquippedClanCard(EquipClanCardDecorate(slot));
  }
}

// The garage's selected index serves as the slot. When that slot wears no card of the kind, null
// is passed on.
void ClanStoreManager::RefreshCurrentSlotClanCard(ClanItemType kind) {
  auto* garage = App::GarageControllers();
  if (!garage || !garage->GarageTankSelectController()) return;
  garage->GarageTankSelectController()->SelectClanCard(EquippedOf(kind, garage->SelectIndex), kind);
}

void ClanStoreManager::BuyCustomsPopJump(const Def<SocialCardItemData>& card) {
  const bool isFlag = card->Type() == ClanItemType::Flag;
  // The card ends with the store's period, so it may last less than its duration.
  const TimeSpan left = ItemOf(card)->ExpireTime() - App::ServerTime();
  // Part of an hour counts as a whole one: 47.2 hours left are shown as 48.
  const std::string name =
      Format("{0} ({1})", card->Title(), Rewards::HoursText(CeilToInt(left.TotalHours())));
  // Captures the card by value, because the popup's button is pressed long after this method has
  // returned.
  const auto wear = [card, isFlag] {
    App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
    const auto window = ui::Get<DecorateWindow>();
    isFlag ? window->SelectClanCardTabFlag() : window->SelectClanCardTab();
    window->SetCurSelect(IdOf(card));
  };
  PopUp::Build()
      .WithOk(_titleKey.GetLocalized(),
              _contentKey.GetLocalized((isFlag ? _flagKey : _ornamentKey).GetLocalized(), name),
              _confirmKey.GetLocalized(), wear)
      .Show();
}
