/*
 * Reads and changes what each slot of the troop wears. A table with one entry per kind that the
 * profile stores turns a CustomsKind into the matching slots, setters and report, so the public
 * functions need no branch for each of these kinds. Clan cards have no entry and go to the clan
 * store manager instead. For the stored kinds, PutOn and TakeOff work through the equipped tank
 * and so equip the slot first, while MoveTo can write to other slots silently and then sends one
 * report. PutOn and MoveTo change nothing until MayWear agrees.
 */
#include "garage/customs/wearing.h"

#include "app/session.h"
#include "app/sync/profile_sync.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "garage/customs/custom_standing.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"

namespace {

using PiecePtr = std::shared_ptr<TimedGearItem>;

// How the profile stores one kind of customs.
struct Wardrobe {
  CustomsKind kind;
  // Returns a copy with base pointers, so a list taken before a change still shows the old state.
  std::vector<PiecePtr> (*worn)(const User::LocalProfile&);
  // Puts the piece on the equipped tank, and raises the profile's event; null takes it off.
  void (*wear)(User::LocalProfile&, const PiecePtr&);
  // Puts the piece on the tank of any slot, without telling the server.
  void (*put)(User::LocalProfile&, int slot, const PiecePtr&);
  // Needed after `put`, which raises no event; `wear` does without it.
  void (*report)();
};

// The lambdas capture nothing, so they convert to the plain function pointers of Wardrobe, and the
// whole table can be built at compile time.
template <class Item, auto kSlots, auto kWear, auto kWearOnTank, auto kReport>
constexpr Wardrobe WardrobeOf(CustomsKind kind) {
  return {kind,
          [](const User::LocalProfile& profile) {
            const auto& slots = kSlots(profile);
            return std::vector<PiecePtr>(slots.begin(), slots.end());
          },
          [](User::LocalProfile& profile, const PiecePtr& piece) {
            (profile.*kWear)(std::static_pointer_cast<Item>(piece));
          },
          [](User::LocalProfile& profile, int slot, const PiecePtr& piece) {
            // The cast is unchecked, so a piece must go only to the wardrobe of its own kind. Null
            // stays null and empties the slot.
            const auto item = std::static_pointer_cast<Item>(piece);
            auto& slots = kSlots(profile);
            // The list may be shorter than the troop. With 2 entries and slot 4 it grows to 5, and
            // slots 2 and 3 hold null.
            if (slot >= std::ssize(slots)) slots.resize(slot + 1);
            slots[slot] = item;
            // The tank keeps a pointer of its own beside the profile's list, so both must change
            // together. If the slot has no tank, only the list changes.
            if (const auto& tank = profile.EquippedTanks().at(slot)) ((*tank).*kWearOnTank)(item);
          },
          kReport};
}

// The generic parameter lets one accessor serve both the const profile in `worn` and the mutable
// one in `put`.
constexpr auto kPatternSlots = [](auto& profile) -> auto& { return profile.EquippedPatterns(); };
constexpr auto kDecalSlots = [](auto& profile) -> auto& { return profile.EquippedDecals(); };
constexpr auto kDroneSlots = [](auto& profile) -> auto& { return profile.EquippedDrones(); };
constexpr auto kTrailSlots = [](auto& profile) -> auto& { return profile.EquippedTrails(); };

constexpr std::array kWardrobes{
    WardrobeOf<TankPatternItem, kPatternSlots, &User::Profile::SetEquippedPattern,
               &TankItem::SetEquippedPattern, &App::UpdateEquipPattern>(CustomsKind::Parrern),
    WardrobeOf<TankDecalItem, kDecalSlots, &User::Profile::SetEquippedDecal,
               &TankItem::SetEquippedDecal, &App::UpdateEquipDecal>(CustomsKind::Decals),
    WardrobeOf<DroneItem, kDroneSlots, &User::Profile::SetEquippedDrone,
               &TankItem::SetEquippedDrone, &App::UpdateEquippedDrone>(CustomsKind::Drones),
    WardrobeOf<TankTrailItem, kTrailSlots, &User::Profile::SetEquippedTrail,
               &TankItem::SetEquippedTrail, &App::UpdateEquipTrail>(CustomsKind::Trail)};

// Null for clan cards.
const Wardrobe* WardrobeFor(CustomsKind kind) {
  const auto found = std::ranges::find(kWardrobes, kind, &Wardrobe::kind);
  return found == kWardrobes.end() ? nullptr : &*found;
}

// Whether the slot has a tank that may wear the custom. If only the tier is wrong, the player is
// told so.
bool MayWear(const CustomPtr& custom, int slot) {
  // This test comes first because the lines below dereference the custom and describe it for a
  // tank in the slot.
  if (!custom || !App::UserProfile().IsEquippedTankByIndex(slot)) return false;
  if (!DescribeCustom(custom, slot).wrongTier) return true;
  // A reference cast throws on a mismatch, so this relies on `wrongTier` being set only for a
  // TimedGearItem.
  const int tier = dynamic_cast<const TimedGearItem&>(*custom).RequiredTier();
  App::GameEventsController().PlainTextPrompt(
      LocalizationKey("customs.wrongTier").GetLocalized(tier));
  return false;
}

// The profile's setter changes the equipped tank, so the slot must become the equipped one before
// it runs. The kind must have a wardrobe, since the result of WardrobeFor is not checked; both
// callers handle clan cards earlier. A null custom survives the cast as null and takes the piece
// off.
void Wear(CustomsKind kind, const CustomPtr& custom, int slot) {
  User::LocalProfile& profile = App::UserProfile();
  if (slot != profile.EquippedTankIndex()) profile.ChangeEquippedTankByIndex(slot);
  WardrobeFor(kind)->wear(profile, std::dynamic_pointer_cast<TimedGearItem>(custom));
}

}  // namespace

std::vector<PiecePtr> WornPieces(const User::LocalProfile& profile, CustomsKind kind) {
  const Wardrobe* wardrobe = WardrobeFor(kind);
  return wardrobe ? wardrobe->worn(profile) : std::vector<PiecePtr>();
}

CustomPtr WornCustom(CustomsKind kind, int slot) {
  if (kind == CustomsKind::ClanCard) return App::ClanStoreManager().EquipClanCardDecorate(slot);
  if (kind == CustomsKind::ClanCardFlag) return App::ClanStoreManager().EquipClanCardFlag(slot);
  const auto worn = WornPieces(App::UserProfile(), kind);
  // A slot past the end of the list wears nothing: with 2 entries, slot 3 gives null.
  return slot >= 0 && slot < std::ssize(worn) ? worn[slot] : nullptr;
}

int SlotWearing(const User::LocalProfile& profile, const TimedGearItem& piece) {
  // Items that stand only for their definition share the empty id, so without this test two
  // unrelated ones would count as the same piece.
  if (piece.Id().IsEmpty()) return -1;
  const auto worn = WornPieces(profile, KindOf(piece));
  const auto found = std::ranges::find_if(
      worn, [&](const PiecePtr& each) { return each && each->Id() == piece.Id(); });
  return found == worn.end() ? -1 : static_cast<int>(found - worn.begin());
}

void PutOn(const CustomPtr& custom, int slot) {
  if (!MayWear(custom, slot)) return;
  // Must come before Wear, which has no wardrobe for a clan card.
  if (const auto card = std::dynamic_pointer_cast<SocialCardItem>(custom))
    return App::ClanStoreManager().ApplyClanCard(card, slot);
  Wear(KindOf(*custom), custom, slot);
}

void TakeOff(const CustomPtr& custom, int slot) {
  // The tier is not asked here, so a custom that no longer fits can still come off.
  if (!custom || !App::UserProfile().IsEquippedTankByIndex(slot)) return;
  if (const auto card = std::dynamic_pointer_cast<SocialCardItem>(custom))
    return App::ClanStoreManager().ApplyClanCard(card, SocialCardItem::kNoSlot);
  // The custom only names the kind: whatever piece of that kind the slot wears comes off, and the
  // slot becomes the equipped one.
  Wear(KindOf(*custom), nullptr, slot);
}

void MoveTo(const CustomPtr& custom, int slot) {
  // Checks the new tank first, because the old one would otherwise lose a custom that the new one
  // refuses.
  if (!MayWear(custom, slot)) return;
  if (const auto card = std::dynamic_pointer_cast<SocialCardItem>(custom)) {
    App::ClanStoreManager().ApplyClanCard(card, SocialCardItem::kNoSlot);
    return App::ClanStoreManager().ApplyClanCard(card, slot);
  }
  User::LocalProfile& profile = App::UserProfile();
  const auto piece = std::dynamic_pointer_cast<TimedGearItem>(custom);
  const Wardrobe& wardrobe = *WardrobeFor(KindOf(*custom));
  // -1 means that no tank wears the piece, so there is nothing to clear.
  if (const int from = SlotWearing(profile, *piece); from >= 0)
    wardrobe.put(profile, from, nullptr);
  // Suppose slot 0 wears the piece and slot 1 is equipped. A move to slot 1 clears slot 0 and lets
  // `wear` raise the event. A move to slot 2 clears slot 0, fills slot 2 with `put`, and needs the
  // report below.
  if (slot == profile.EquippedTankIndex()) return wardrobe.wear(profile, piece);
  wardrobe.put(profile, slot, piece);
  wardrobe.report();
}
