/*
 * Works out the state of the clan's gift boxes, orders them, and runs the list cell that shows
 * one. The state isn't stored: it follows each time from the claims, their limit and the expiry
 * against the server's time. A cell keeps a copy of its box from Setup, and its repeated Tick
 * notices when the box expires or grows too old. A press of the button only raises
 * ReceiveItemAction, which leaves the claim to the listener; ShowClaimed presents the outcome.
 */
#include "social/clans/facts/pack_boxes.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_goods.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/kit/marks.h"
#include "ui/screens/keys.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialPackItemCell);

namespace PackBoxes {
namespace {

bool IsClaimed(const ClanPackBox& box) {
  return std::ranges::count(box.claimUids, App::UserProfile().Id()) > 0;
}

bool IsEmptied(const ClanPackBox& box) { return std::ssize(box.claimUids) >= box.claimLimit; }
bool HasExpired(const ClanPackBox& box) { return box.expire < App::ServerTime(); }

// The order of the checks differs from StatusOf on purpose of grouping: a box that the player has
// claimed stays in group 1 even when it is empty or expired. Only group 0 can still be claimed.
int PackSort(const ClanPackBox& box) {
  return IsClaimed(box) ? 1 : IsEmptied(box) ? 2 : HasExpired(box) ? 3 : 0;
}

}  // namespace

// Expiry outweighs the rest, and an empty box outweighs the player's own claim. With 5 of 5 claims
// used, one of them his, the status is NoneLeft and not Received.
Status StatusOf(const ClanPackBox& box) {
  return HasExpired(box)  ? Status::Expired
         : IsEmptied(box) ? Status::NoneLeft
         : IsClaimed(box) ? Status::Received
                          : Status::Claimable;
}

std::vector<ClanPackBox> Sort(std::vector<ClanPackBox> boxes) {
  // The less important order comes first. The second sort is stable, so the newest box stays ahead
  // within each group.
  std::ranges::stable_sort(boxes, std::greater(), &ClanPackBox::createdAt);
  std::ranges::stable_sort(boxes, {}, PackSort);
  return boxes;
}

bool HasAlert() {
  const User::LocalProfile& player = App::UserProfile();
  return player.HasClan() &&
         std::ranges::count(player.PlayerClan()->Clan->packBoxs, 0, PackSort) > 0;
}

std::string TextOf(Status status) {
  switch (status) {
    case Status::Expired:
      return LocalizationKey("clans.box.expired").GetLocalized();
    case Status::NoneLeft:
      return LocalizationKey("clans.box.noneLeft").GetLocalized();
    case Status::Received:
      return LocalizationKey("clans.box.claimed").GetLocalized();
    case Status::Claimable:
      break;
  }
  return {};
}

bool CheckContribution(const Def<SocialMemberItemData>& data) {
  const User::LocalProfile& player = App::UserProfile();
  if (!data || !player.HasClan()) return false;
  const auto& own = player.PlayerClan()->Clan->userContribution;
  // A player without a contribution record counts as having 0, which is still enough for a limit
  // of 0.
  if ((own ? own->contribution : 0) >= data->ContributionLimit()) return true;
  App::GameEventsController().PlainTextPrompt(
      LocalizationKey("clans.box.contribution").GetLocalized(data->ContributionLimit()));
  return false;
}

void ShowClaimed(const std::vector<HandlerResponses::ChestRewards>* rewards, bool succeeded,
                 int state) {
  constexpr int kPaid = 0, kExpired = 1, kNoneLeft = 2;
  // These two states are explained whether or not the claim succeeded. Any other outcome without
  // rewards shows nothing here.
  if (state == kExpired || state == kNoneLeft) {
    App::GameEventsController().PlainTextPrompt(
        TextOf(state == kExpired ? Status::Expired : Status::NoneLeft));
  } else if (state == kPaid && succeeded && rewards && !rewards->empty()) {
    const auto popup = ui::Get<ObtainItemPopupView>();
    // Cleared first, so that the popup doesn't show rewards from an earlier use again.
    popup->ObtainData.Clear();
    ObtainItemPopupView::SetRewardDisplay(rewards->front(), popup->ObtainData);
    popup->FinishAdd();
  }
}

}  // namespace PackBoxes

void SocialPackItemCell::Wire(Wiring& w) { w.Click(_receiveBtn, &SocialPackItemCell::ReceiveItem); }

void SocialPackItemCell::OnEnabled() {
  InvokeRepeating("Tick", 1, 0.5f, [this] { Tick(); });
}

void SocialPackItemCell::OnDisabled() { CancelInvoke("Tick"); }

void SocialPackItemCell::SetProcessing(bool processing) {
  _receiveBtn->SetInteractable(!processing);
}

void SocialPackItemCell::Setup(const ClanPackBox& box) {
  _pack = box;
  _data = App::SocialMemberItemDatas().Get(box.packBoxId);
  // Reset before Tick, which sets it again if this box has already expired. Otherwise a reused
  // cell would miss the expiry of its new box.
  _expired = false;
  SetProcessing(false);
  _time->CountTo(box.expire);
  // Brings the cell up to date without waiting for the first repeat. For an old box this raises
  // HideAction while Setup is still running.
  Tick();

  const bool isAssistance = _data && _data->ClanPackType() == ClanPackType::ASSISTANCE;
  _title->SetText(isAssistance ? _assistanceTitleKey.GetLocalized()
                               : _commonTitleKey.GetLocalized(Utils::EscapeTags(box.buyerName)));
  if (_data && !_data->Reward().chests.empty())
    _icon->SetSprite(_data->Reward().chests[0]->Thumbnail());
  ShowStatus();
}

void SocialPackItemCell::Tick() {
  constexpr double kHoursListed = 72;
  const DateTime now = App::ServerTime();
  _time->SetActive(_pack.expire > now);
  // The exchange lets ShowStatus run once, on the first tick after the expiry, and not on each
  // later one.
  if (_pack.expire <= now && !std::exchange(_expired, true)) ShowStatus();
  // The age counts from the creation and not from the expiry. An expired box made 70 hours ago
  // stays listed, and one made 73 hours ago goes; a box that hasn't expired stays at any age.
  if (_pack.expire > now || (now - _pack.createdAt).TotalHours() <= kHoursListed) return;
  CancelInvoke("Tick");
  HideAction.Raise();
}

void SocialPackItemCell::ShowStatus() {
  using enum PackBoxes::Status;
  const PackBoxes::Status status = PackBoxes::StatusOf(_pack);
  _curText->SetText(Format("{0}", _pack.claimUids.size()));
  _totalText->SetText(Format("/{0}", _pack.claimLimit));
  _receiveBtn->SetActive(status == Claimable);
  _received->SetActive(status == Received);
  _noneLeft->SetActive(status == NoneLeft);
  _expiredMark->SetActive(status == Expired);
}

// The same test as PackBoxes::CheckContribution, but without a prompt, so it can be asked at any
// time.
bool SocialPackItemCell::HasEnergySelfScroe() const {
  const User::LocalProfile& player = App::UserProfile();
  if (!_data || !player.HasClan()) return false;
  const auto& own = player.PlayerClan()->Clan->userContribution;
  return (own ? own->contribution : 0) >= _data->ContributionLimit();
}

void SocialPackItemCell::ReceiveItem() {
  if (HasEnergySelfScroe()) return ReceiveItemAction.Raise(*this);
  App::GameEventsController().PlainTextPrompt(
      _notEnoughKey.GetLocalized(_data ? _data->ContributionLimit() : 0));
}
