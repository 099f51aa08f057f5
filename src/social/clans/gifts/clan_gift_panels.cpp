/*
 * Shows a clan's gifts and its shared chest from the data that ClanGiftManager caches. The gift
 * list, the chest panel and the outer panel each redraw when they are enabled and again on
 * CacheUpdated, which they ignore while hidden. A claim goes the other way: the click changes the
 * view at once, then the id goes to the manager. A later refresh draws whatever the cache then
 * says.
 */
#include "social/clans/gifts/clan_gift_panels.h"

#include "app/clock.h"
#include "app/session.h"
#include "core/text/format.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanGiftListItem);
REGISTER_COMPONENT(ClanGiftsListPanel);
REGISTER_COMPONENT(SharedChestProgressBar);
REGISTER_COMPONENT(ClanGiftsSharedChestPanel);
REGISTER_COMPONENT(ClanGiftsPanel);

void ClanGiftListItem::Wire(Wiring& w) {
  w.Click(_claimButton, [this] {
    // The cell shows itself as claimed before it raises the event, because the handler may refresh
    // the list to undo this. In the reverse order the restored state would be overwritten.
    SetClaimed(true);
    ClaimClicked.Raise(_id);
  });
}

void ClanGiftListItem::Setup(const CachedClanGiftData& gift, std::string giverLine) {
  _id = gift.Id;
  _giftTitleText->SetText(gift.Title);
  _iconImage->SetSprite(gift.Icon);
  _gifterText->SetText(std::move(giverLine));
  _xpGivenText->SetText(Format("+{0}", gift.ChestProgressAmount));
  _expirationText->CountTo(gift.ExpiresDate);
  SetClaimed(gift.IsClaimed);
}

void ClanGiftListItem::SetClaimed(bool isClaimed) {
  _claimButton->SetActive(!isClaimed);
  _claimedButton->SetActive(isClaimed);
}

void ClanGiftsListPanel::OnCreated() {
  _clanGiftDatas.Bind(
      _scroller, _clanGiftTemplate, [this](ClanGiftListItem& cell, const CachedClanGiftData& gift) {
        // The name is a player's own text, so tags in it are escaped before it joins the localized
        // line.
        const std::string giver = Utils::EscapeTags(gift.GifterName);
        const GiftSourceType& source = gift.SourceType;
        cell.ClaimClicked.Bind(this, &ClanGiftsListPanel::OnGiftClaimed);
        cell.Setup(gift, source.Type == GiftSourceType::SourceType::CLAN_WAR_KILLS
                             ? _clanWarKillsGiftKey.GetLocalized(giver, source.SourceAmount)
                             : _iapGiftKey.GetLocalized(giver, source.GiftSourceName));
      });
  App::ClanGiftManager().CacheUpdated.Bind(this, [this] {
    if (ActiveInHierarchy()) RefreshList();
  });
}

void ClanGiftsListPanel::RefreshList() {
  std::vector<CachedClanGiftData> gifts = App::ClanGiftManager().GetClanGiftsCachedData();
  // The vector is this method's own, so dropping rows leaves the manager's cache alone. A gift
  // that ends exactly now counts as expired.
  std::erase_if(gifts, [](const auto& gift) { return gift.ExpiresDate <= App::ServerTime(); });
  // False sorts before true, so open gifts come first, and the stable sort keeps the manager's
  // order within both groups. A claimed, B open, C claimed, D open becomes B, D, A, C.
  std::ranges::stable_sort(gifts, {}, &CachedClanGiftData::IsClaimed);
  // This has to be asked before the vector is moved into the rows.
  _noClanGiftsPanel->SetActive(gifts.empty());
  _clanGiftDatas.SetRows(std::move(gifts));
}

// Only one gift can be claimed at a time. If another claim is running, the list is restored.
void ClanGiftsListPanel::OnGiftClaimed(UniqueId id) {
  if (App::ClanGiftManager().IsClaiming()) return RefreshList();
  App::ClanGiftManager().ClaimClanGift(id);
}

void SharedChestProgressBar::SetProgress(int currentProgressValue, int maxProgressValue) {
  _progress = currentProgressValue;
  // A maximum of at least 1 keeps the division below defined: 0 of 0 shows 0/1 and an empty bar.
  _maxValue = std::max(maxProgressValue, 1);
  _progressText->SetText(Format("{0}/{1}", _progress, _maxValue));
  // Without the casts, integer division would give 0 for 30 of 120 instead of 0.25.
  _progressBarFill->SetFillAmount(static_cast<float>(_progress) / static_cast<float>(_maxValue));
}

void ClanGiftsSharedChestPanel::Wire(Wiring& w) {
  w.Click(_claimButton, &ClanGiftsSharedChestPanel::ClaimChest);
}

void ClanGiftsSharedChestPanel::OnCreated() {
  App::ClanGiftManager().CacheUpdated.Bind(this, [this] {
    if (ActiveInHierarchy()) RefreshPanel();
  });
}

void ClanGiftsSharedChestPanel::RefreshPanel() {
  constexpr int kUnknownKeys = 100;
  const auto full = App::ClanGiftManager().GetClaimableClanChestCachedData();
  const auto& filling = App::ClanGiftManager().GetCurrentClanChestCachedData();
  const bool isReady = !full.empty();
  _claimable = isReady ? full[0].Id : UniqueId();
  _chestTitle->SetText(_clanChestTitleKey.GetLocalized());
  _chestImage->SetSprite(Asset<Sprite>("sprites/chests/gold"));
  _claimButton->SetActive(isReady);
  // ClaimChest and the end of the countdown both lock the button, so a refresh has to unlock it
  // for the next chest.
  _claimButton->SetInteractable(true);
  _readyEffect->SetActive(isReady);
  _hintPanel->SetActive(!isReady);
  _expiresInText->SetActive(isReady);
  if (isReady) {
    _expiresInText->CountTo(full[0].ExpirationDate, {.ended = [this] {
                              _claimButton->SetInteractable(false);
                              App::ClanGiftManager().RemoveExpiredClanChests();
                            }});
    return _progressBar->SetProgress(full[0].MaxClanKeys, full[0].MaxClanKeys);
  }
  _progressBar->SetProgress(filling ? filling->CurrentClanKeys : 0,
                            filling ? filling->MaxClanKeys : kUnknownKeys);
}

void ClanGiftsSharedChestPanel::ClaimChest() {
  if (_claimable.IsEmpty()) return;
  // The button stays locked until the next RefreshPanel, so a second click cannot send the same
  // claim again.
  _claimButton->SetInteractable(false);
  App::ClanGiftManager().ClaimSharedChest(_claimable);
}

void ClanGiftsPanel::Wire(Wiring& w) {
  w.StartsHidden(_infoPopup);
  w.Click(_infoButton, &ClanGiftsPanel::OpenInfoPopup);
  w.Click(_closeInfoButton, &ClanGiftsPanel::CloseInfoPopup);
  w.Changed(_showNameToggle, &ClanGiftsPanel::OnToggleClicked);
}

void ClanGiftsPanel::OnCreated() {
  App::ClanGiftManager().CacheUpdated.Bind(this, [this] {
    if (ActiveInHierarchy()) ShowTime();
  });
}

void ClanGiftsPanel::OnDisabled() {
  // Leaving the panel with the popup open still goes through CloseInfoPopup, which sends a changed
  // setting. The check keeps its sound from playing when no popup was open.
  if (_infoPopup->ActiveSelf()) CloseInfoPopup();
}

void ClanGiftsPanel::ShowTime() {
  const DateTime end = App::ClanGiftManager().EndDate();
  _remainingDuration->SetActive(end > App::ServerTime());
  if (end > App::ServerTime())
    _remainingDuration->CountTo(end, {.ended = [this] { _remainingDuration->SetActive(false); }});
}

void ClanGiftsPanel::OnToggleClicked() { ui::Sounds().PlayBottomBarButtons(); }

void ClanGiftsPanel::OpenInfoPopup() {
  // Setting the toggle silently keeps OnToggleClicked and its sound from running for a change the
  // player did not make.
  _showNameToggle->SetIsOnSilently(App::UserProfile().IsIdentifiedGifter());
  ui::Sounds().PlayPopUpOpen();
  _infoPopup->SetActive(true);
}

// The setting is only sent when the player closes the popup.
void ClanGiftsPanel::CloseInfoPopup() {
  ui::Sounds().PlayBackWithoutAnimation();
  const bool showName = _showNameToggle->IsOn();
  // Switching the toggle there and back sends nothing, since just the final value is compared with
  // the profile.
  if (showName != App::UserProfile().IsIdentifiedGifter())
    App::ClanGiftManager().SetGifterShowName(showName);
  _infoPopup->SetActive(false);
}
