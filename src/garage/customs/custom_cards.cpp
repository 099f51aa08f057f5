/*
 * Shows the customs that the equipped tank wears, and explains in a popup why an item doesn't fit
 * it. CustomsPanel listens to the player's profile and passes the equipped pattern and decal to
 * its two cards. Each card runs a countdown and draws itself again when the time is up. The popup
 * keeps a copy of its item and compares the id with each item that the inventory reports as
 * removed.
 */
#include "garage/customs/custom_cards.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/requests/records/consumables.h"
#include "app/session.h"
#include "core/text/time_texts.h"
#include "data/customs/tank_customs_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/customs/custom_standing.h"
#include "garage/quick_equip/quick_equip.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/texts/effect_texts.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CustomizationCard);
REGISTER_COMPONENT(CustomsPanel);
REGISTER_COMPONENT(WrongTierCustomItemPopup);

void CustomizationCard::Wire(Wiring& w) { w.StartsHidden(_customizationPanel, _selected); }

void CustomizationCard::Setup(std::shared_ptr<TankCustomsItem> data, bool showSigns) {
  _customizationData = std::move(data);
  SetupVisual();
  EnableSigns(showSigns);
}

void CustomizationCard::SetupVisual() {
  // An item that is still equipped but has run out counts as not worn, so the card doesn't depend
  // on the profile dropping it in time.
  const bool isWorn = _customizationData && _customizationData->ExpireTime() > App::ServerTime();
  _emptyPanel->SetActive(_shouldShowInternals && !isWorn);
  _customizationPanel->SetActive(_shouldShowInternals && isWorn);
  // Stops the countdown of the item shown before, which would otherwise go on writing its time
  // into the text.
  if (!isWorn) return ui::StopCountdown(_timeText);
  _image->SetSprite(_customizationData->Thumb());
  // When the countdown ends, the check above runs again and finds that the expiry is no longer
  // later than the server time, so the card turns empty. A hidden card keeps counting as well, and
  // Show finds it up to date.
  ui::StartCountdown(_timeText, _customizationData->ExpireTime(),
                     {.ended = [this] { SetupVisual(); }});
}

void CustomizationCard::EnableSigns(bool enable) {
  _signEmpty->SetActive(enable);
  _signFull->SetActive(enable);
}

// The data stays in place while the card is hidden, so showing it again needs no new Setup.
void CustomizationCard::SetShown(bool shown) {
  _shouldShowInternals = shown;
  SetupVisual();
}

void CustomizationCard::OpenPatterns() {
  ui::Sounds().PlayBottomBarButtons();
  QuickEquip::ShowUnusedCustoms(CustomsKind::Parrern);
}

void CustomizationCard::OpenDecals() {
  ui::Sounds().PlayBottomBarButtons();
  QuickEquip::ShowUnusedCustoms(CustomsKind::Decals);
}

void CustomsPanel::Wire(Wiring& w) {
  w.Control("Patterns", [this] { _patternCard->OpenPatterns(); });
  w.Control("Decals", [this] { _decalCard->OpenDecals(); });
}

void CustomsPanel::OnCreated() {
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // The events tell of later changes, so the cards are also drawn once right here.
    profile.PatternChanged.Bind(this, &CustomsPanel::UpdateCustomsInfo);
    profile.DecalChanged.Bind(this, &CustomsPanel::UpdateCustomsInfo);
    UpdateCustomsInfo();
  });
}

void CustomsPanel::OnEnabled() {
  // UpdateCustomsInfo reads the profile without a check of its own, so the test has to come first.
  if (App::IsValid()) UpdateCustomsInfo();
}

void CustomsPanel::UpdateCustomsInfo() {
  _patternCard->Setup(App::UserProfile().EquippedPattern(), false);
  _decalCard->Setup(App::UserProfile().EquippedDecal(), false);
}

void CustomsPanel::SetSelected(bool pattern, bool decal) {
  _patternCard->SetSelected(pattern);
  _decalCard->SetSelected(decal);
}

void WrongTierCustomItemPopup::Wire(Wiring& w) {
  w.StartsHidden(_highlight);
  w.Control("Ok", &WrongTierCustomItemPopup::Back);
}

void WrongTierCustomItemPopup::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ConsumableInventory().Removed.Bind(this, &WrongTierCustomItemPopup::CheckExpiration);
  });
}

void WrongTierCustomItemPopup::Setup(const HandlerResponses::UserInventoryItem& item) {
  constexpr TimeSpan kForEver = TimeSpan::FromDays(300);
  // Kept for CheckExpiration, which needs the id long after this call.
  _inventoryItem = item;
  const auto gear = HandlerResponses::CreateGearItem(item);
  if (!gear) return;
  const CustomStanding standing = DescribeCustom(gear, App::UserProfile().EquippedTankIndex());
  _customsCard->Show({.picture = standing.picture, .rarity = standing.rarity});
  _titleText->SetText(ToUpper(standing.title));
  _tierText->SetText(LocalizationKey("customs.tier").GetLocalized(item.requiredTier));
  _durationText->SetText(Utils::FormatTimeSpanShortestTimeLeft(standing.duration));
  _descriptionText->SetText(Utils::GearEffectText(*gear->Data()));
  // An item with 300 days or more left is treated as permanent and its expiry line is hidden: 30
  // days left shows it, 365 doesn't.
  const bool expires = item.expiresAt - App::ServerTime() < kForEver;
  _expiresInText->SetActive(expires);
  ui::StartCountdown(
      _expiresInText, item.expiresAt, {.format = [](TimeSpan left) {
        return LocalizationKey("customs.expiresIn").GetLocalized(Utils::FormatTimeSpan(left));
      }});
}

void WrongTierCustomItemPopup::CheckExpiration(const HandlerResponses::UserInventoryItem& expired) {
  // The inventory reports every removal, also while the popup is closed, so other items and a
  // hidden popup are ignored.
  if (!ActiveInHierarchy() || expired.id != _inventoryItem.id) return;
  if (auto* screens = GameScreen::ScreenManager::Instance()) screens->Close(this);
}
