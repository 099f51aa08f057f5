/*
 * Draws prices in tank shreds and leads the player to the places that give them. The popup
 * collects the channel definitions each time it is shown and hands them to its cells. A cell keeps
 * its definition, and a click asks `IsOpen` before it calls `GoTo`; for a closed channel it
 * prompts the channel's tips instead. Closed channels therefore stay in the list. Both functions
 * switch over the same enum, so a new channel needs a case in each. The price widget shares no
 * state with the channels.
 */
#include "garage/collection/tank_shreds.h"

#include "app/catalogue.h"
#include "app/managers.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/recharge/cumulative_recharge_window.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/store/cards/discount_tag.h"
#include "commerce/store/window/store_window.h"
#include "core/definitions/definition_set.h"
#include "core/text/amount_texts.h"
#include "data/activity/activity.h"
#include "data/packs/pack_item_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_manager.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/missions/mission_entries.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/missions_window.h"
#include "events/passport/gift_controller.h"
#include "garage/modes/mode_entry.h"
#include "garage/modes/mode_select_window.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/store/special_offer.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(HardTankShareBuyItem);
REGISTER_COMPONENT(TokenChannelItem);
REGISTER_COMPONENT(TokenAcquisitionPopup);

namespace {

using Channel = TankTokenChannelData::Channel;

// The # is added here, so callers pass bare hexadecimal digits such as ffffff.
std::string InColor(std::string_view color, const std::string& text) {
  return fmt::format("<color=#{}>{}</color>", color, text);
}

// Asks the managers afresh on each call, so a channel can open or close while the popup is up. A
// value without a case ends at the last line and counts as closed.
bool IsOpen(Channel channel) {
  switch (channel) {
    case Channel::Store:
      // The running shop is not enough: at least one pack must have active time too. With no packs
      // at all `any_of` gives false, and the channel is closed.
      return App::Activity().TankShredShopRunning() &&
             std::ranges::any_of(App::Packs(),
                                 [](const auto& pack) { return pack->TankShredHasActiveTime(); });
    case Channel::AccRecharge:
      return App::SpecialRemoteOfferManager().TryGetValue(
                 HandlerResponses::SpecialOfferType::RECHARGE) != nullptr;
    case Channel::Mission:
      // Besides the switch for daily missions, one of the two mission sets must be there; either
      // will do.
      return App::MissionsManager().DailyMissionEnabled() &&
             (App::MissionsManager().normalMissions || App::MissionsManager().seniorMissions);
    case Channel::Passport:
      return App::UserProfile().PassportOpen();
    case Channel::Championship:
      return App::ChampionshipManager().ChampionshipRunningByEventId(
          ChampionshipManager::BattleRoyaleEventId);
    case Channel::Gashapon:
      return App::GashaponManager().IsEnable();
    case Channel::TeamWar:
      return true;
  }
  return false;
}

// Checks nothing itself, so call it only after `IsOpen` has said yes. A value without a case does
// nothing.
void GoTo(Channel channel) {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  switch (channel) {
    case Channel::Store:
      ui::Sounds().PlayOpenStore();
      screens.ShowScreen(Screens::Store);
      return ui::Get<StoreWindow>()->ShowHard();
    case Channel::AccRecharge:
      ui::Sounds().PlayPopUpOpen();
      return screens.ShowScreen(Screens::CumulativeRecharge);
    case Channel::Mission:
      ui::Sounds().PlayPopUpOpen();
      // The page is chosen before the screen opens, while the store above is shown first and
      // turned to its page afterwards.
      ui::Get<MissionsWindow>()->SetEnterPaging(MissionsWindow::MissionToggleType::SeniorMission);
      return App::ShowMissionsScreen();
    case Channel::Passport:
      ui::Sounds().PlayPopUpOpen();
      return App::Get<GiftController>().OpenPassport();
    case Channel::Championship:
      return ui::Get<ModeSelectWindow>()->OpenChampionship();
    case Channel::Gashapon:
      ui::Sounds().PlayPopUpOpen();
      return App::GashaponManager().ShowScreen();
    case Channel::TeamWar:
      screens.ShowScreen(Screens::SelectionMode);
      const Ref modes = ui::Get<ModeSelectWindow>();
      modes->SetModeToSelectMode(ModeCardType::TeamMacth);
      return modes->ShowChallengeModeToSelect();
  }
}

}  // namespace

// A hidden widget returns before it reads `info`, and keeps its old texts until it is next shown.
void HardTankShareBuyItem::SetUp(const BuyableInfo& info, bool isShow,
                                 const std::string& colorString, bool needShowSelfShared) {
  SetActive(isShow);
  if (!isShow) return;
  const CurrencyValue hard = info.HardCurrency(), shreds = info.TankShredCurrency();
  const std::shared_ptr<const IDiscount> discount = info.Discount();
  if (_discountTag) {
    // True for a price in shreds alone. The tag then gets no discount, though the old shred price
    // at the end of this method still appears. A price in gems and shreds together passes its
    // discount on.
    const bool onlyShreds = shreds.HasValue() && info.Currency() != Currency::HardTankShred;
    _discountTag->SetUp(onlyShreds ? nullptr : discount.get());
  }
  _gem->SetActive(hard.HasValue());
  _buyNumberHard->SetActive(hard.HasValue());
  _buyNumberHard->SetText(Format("{0:N0}", hard.Value()));
  _buyNumberHardDiscounted->SetText(Format("{0:N0}", hard.OriginalValue()));
  _playerTankSharedNum->SetActive(needShowSelfShared);
  if (needShowSelfShared) {
    // Beside the player's own shreds the amounts are shortened and coloured by tags in the text.
    // The other branch writes the plain digits. `colorString` colours only the held amount, never
    // the price.
    _buyNumberTankShared->SetText(InColor("ffffff", Utils::MinifyLong(shreds.Value())));
    _buyNumberTankSharedDiscounted->SetText(
        InColor("bdbdbd", Utils::MinifyLong(shreds.OriginalValue())));
    const int held = App::UserProfile().TankShredCurrency();
    _playerTankSharedNum->SetText(InColor(colorString, Utils::MinifyLong(held)) + "/");
  } else {
    _buyNumberTankShared->SetText(std::to_string(shreds.Value()));
    _buyNumberTankSharedDiscounted->SetText(std::to_string(shreds.OriginalValue()));
  }
  // The old gem price needs both a discount and a gem price, since the gem figures are hidden
  // without one.
  _buyNumberHardDiscounted->SetActive(discount && hard.HasValue());
  _buyNumberTankSharedDiscounted->SetActive(discount != nullptr);
}

void TokenChannelItem::Wire(Wiring& w) { w.Click(_button, &TokenChannelItem::Go); }

// The definition is kept because `Go` needs its channel and tips at the click, long after this
// call.
void TokenChannelItem::Setup(const Def<TankTokenChannelData>& data) {
  _data = data;
  _icon->SetSprite(data->Icon());
  _titleText->SetText(data->Title());
  _descriptionText->SetText(data->Description());
}

// Needs a definition from `Setup`. The channel is judged at the click and not when the row was
// filled.
void TokenChannelItem::Go() {
  if (IsOpen(_data->GetChannel()))
    GoTo(_data->GetChannel());
  else
    App::GameEventsController().PlainTextPrompt(_data->Tips());
}

// Binds the list to its scroller and cell once, so that `Show` only has to supply rows. The
// binding is skipped if either of them is not assigned.
void TokenAcquisitionPopup::OnAssembled() {
  Window::OnAssembled();
  if (_scroller && _cell) _tokenChannelDatas.Bind(_scroller, _cell, &TokenChannelItem::Setup);
}

void TokenAcquisitionPopup::Show() {
  Window::Show();
  std::vector<Def<TankTokenChannelData>> channels;
  // The cast is not checked at run time. It relies on the name in the string selecting definitions
  // of just this class, so the two must be changed together.
  for (DefinitionAsset* channel : Service<DefinitionSet>().AllOf("TankTokenChannelData"))
    channels.push_back(static_cast<TankTokenChannelData*>(channel));
  _tokenChannelDatas.SetRowsFromStart(std::move(channels));
}
