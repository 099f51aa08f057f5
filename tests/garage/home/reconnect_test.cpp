/*
 * Checks that many reconnects leave no event handlers behind, and that the marks and labels of the
 * home screen still follow the profile afterwards. The handler count is compared after two series
 * of Resync. Then ExpectEveryMarkToHearItsEvents flips the marks to the wrong state and raises one
 * event at a time, so a handler that was lost in a reconnect leaves its mark wrong. At the end,
 * changes to the profile, an order, the mailbox and the store offers are followed through to what
 * the player sees.
 */
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/shared/show_rules.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/powerup_shop_manager.h"
#include "data/activity/activity.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/world/event_census.h"
#include "events/pve/commander_replica_manager.h"
#include "events/social_follow/follow_fackbook_popup.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/commanders/commander_manager.h"
#include "garage/home/home_fixture.h"
#include "garage/home/store_news.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/right_panel/garage_right_panel.h"
#include "metagame/records/user/email.h"
#include "metagame/session/metagame_handler_client.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/clan_state.h"
#include "social/clans/clan_store_manager.h"
#include "social/mail/mail.h"
#include "social/teams/team_hours.h"

namespace {

// Switches the marks to the wrong state, and expects `cause` to put them right.
void ExpectCorrected(const std::vector<SceneObject*>& marks, const std::function<void()>& cause) {
  // The state before the flip is taken as the right one, so the marks must be up to date when this
  // is called.
  std::vector<bool> due;
  for (SceneObject* mark : marks) {
    due.push_back(mark->ActiveSelf());
    mark->SetActive(!due.back());
  }
  cause();
  // All marks are checked even after a failure, so one run names each mark that missed the event.
  for (size_t i = 0; i < marks.size(); ++i)
    EXPECT_EQ(marks[i]->ActiveSelf(), due[i]) << marks[i]->name;
}

// The marks are kept as pointers, even through the Resync at the end, so the bars must keep the
// same objects while the rows are checked.
std::vector<SceneObject*> MarksOf(Home& home, auto bar, std::initializer_list<const char*> names) {
  std::vector<SceneObject*> marks;
  for (const char* name : names) marks.push_back(&home.ui.Part(bar, name));
  return marks;
}

// This also covers the marks of features that have nothing to tell yet.
void ExpectEveryMarkToHearItsEvents(Home& home) {
  const auto top = [&](auto... names) { return MarksOf(home, Home::Top(), {names...}); };
  const auto bottom = [&](auto... names) { return MarksOf(home, Home::Bottom(), {names...}); };
  // The events in the rows belong to this profile. They are raised before the Resync below, after
  // which the reference is not used again.
  User::LocalProfile& profile = home.Profile();
  RemoteOffersManager& offers = App::RemoteOffersManager();
  Event<>& warAid = App::WarAidManager().OffersRefreshed;
  Event<>& userOffers = App::UserOffersManager().OffersRefreshed;
  Event<>& tankOffers = App::Get<FullLevelTankController>().OffersRefreshed;
  Event<>& freeItem = App::FreeItemManager().Refreshed;
  // Each event in a row must correct all the marks of that row by itself.
  struct Row {
    std::vector<SceneObject*> marks;
    std::vector<Event<>*> events;
  };
  const std::vector<Row> rows{
      {top("_storeButtonAlert"), {&offers.OffersRefreshed, &userOffers, &warAid, &tankOffers}},
      {top("_storeButtonFreeAlert", "_hasActivity"), {&offers.OffersRefreshed, &freeItem}},
      {top("_sideBarNotificationIcon"),
       {&profile.PlayerLevelChanged, &profile.ClanUpdated, &profile.LegionTutorialDoneChanged}},
      {top("_rankUpGradeImage", "_rankUpGradeCheckPass", "_LevelUpGradeImage", "_rankEffect",
           "_noClan", "_clanBadge"),
       {&profile.BattleStatsChanged, &profile.PlayerLevelChanged, &profile.ClanUpdated}},
      {bottom("_hasNewOffer"),
       {&profile.MedalsChanged, &offers.OffersRefreshed, &userOffers,
        &App::PowerupShopManager().OnShopUpdate}},
      {bottom("_hasFreeItem", "_hasActivity"),
       {&freeItem, &offers.DailyOffersRefreshed, &offers.TankOfferRefreshed, &warAid, &tankOffers}},
      {bottom("_hasSocialNews"),
       {&App::ClanHelpManager().ClanHelpsLoaded, &App::ClanHelpManager().ClanHelpChanged,
        &App::ClanStoreManager().PackBoxsRefreshed, &App::ClanGiftManager().CacheUpdated}},
      {bottom("_upgradeDiscountPanel", "_upgradeDiscountObj", "_tankBuyDiscountObj"),
       {&App::SpecialRemoteOfferManager().DiscountsOfferRefreshed}},
      {bottom("_commanderAlert"), {&App::CommanderManager().MetadataRefreshed}},
      {bottom("commanderNewAlertGo"), {&App::CommanderReplicaManager().CommanderModeNewTip}},
      {bottom("_teamBattleTipGo"), {&App::TeamTimeUpdated()}}};
  for (const Row& row : rows) {
    // The marks are flipped anew for each event. The first row has one mark and four events, which
    // makes four separate checks, so one event cannot hide another that is not heard.
    for (Event<>* event : row.events) ExpectCorrected(row.marks, [&] { event->Raise(); });
  }
  // These events carry a value and so do not fit among the plain ones in the rows.
  ExpectCorrected(bottom("_hasSocialNews"), [] { App::ClanNoticesUpdated().Raise("join"); });
  ExpectCorrected(bottom("_hasNewOffer", "_hasActivity"),
                  [] { App::Get<DoubleActivityController>().SoftDoubleChanged.Raise(true); });

  // These have no event of their own: they are worked out when the bar is shown, and at a connect.
  auto others = bottom("_newAddTank", "newAccessoryWeaponAlertGo", "_arrivedUpgrade",
                       "_unlockedNewTankAlert", "_canUpgradeT", "_UpgradIngT", "_arrivedCustom",
                       "_canUpgrade", "_UpgradIng", "_shopAlertNewObj", "_otherAlerts",
                       "_decorateAlertNewObj", "_decorateAlertObj", "_customsAlert");
  ExpectCorrected(others, [] { Home::Bottom()->Show(); });
  // The marks of the rows join in, because a reconnect must bring everything up to date, whatever
  // event it usually follows.
  for (const Row& row : rows) others.insert(others.end(), row.marks.begin(), row.marks.end());
  for (const char* mark : {"_vipBoxAlert", "_dailyAlert", "_inventoryAlert"})
    others.push_back(&home.ui.Part(ui::Get<GarageLeftPanel>(), mark));
  for (const char* mark : {"BattlePackButton/_alert", "DailyLoginButton/_alert", "_faceBookAlert"})
    others.push_back(&home.ui.Part(ui::Get<GarageRightPanel>(), mark));
  // A reconnect is the last cause to be tried. The half second lets the bars and panels take in
  // the new state.
  ExpectCorrected(others, [&] {
    home.Resync();
    home.Wait(0.5);
  });
}

TEST_F(Home, AHundredReconnectsLeaveNoHandlersBehindAndEveryMarkFollows) {
  Enter();
  App::GetMetagameHandlerClient().UpdateConcernFbRewardEndDate();  // Starts the offer to follow us.
  ui::Get<FollowFackbookPopup>();  // Its turn comes in the midst of the reconnects.
  // The count is taken only after popups are closed and a second has passed, so that what they
  // bind for a while does not blur it.
  const auto reconnect = [&](int times) {
    for (int i = 0; i < times; ++i) Resync();
    Rest();
    Wait(1);
    return BoundHandlerCount();
  };
  // The first 20 reconnects only give the number to compare with. In the 100 that follow, a single
  // handler left behind each time would add 100, far above the 10 allowed.
  const ptrdiff_t handlers = reconnect(20);  // Some are bound only when first needed.
  // A leak would add one for each. What moves on the screen binds and releases some, too.
  EXPECT_LT(reconnect(100), handlers + 10);
  // A steady count could also mean that nothing is bound any longer, so the marks are tried as
  // well.
  ExpectEveryMarkToHearItsEvents(*this);

  const auto slot = [](int index) -> TroopSlotView& { return Bottom()->SlotView(index); };
  // The labels are not refreshed by hand: the changes have to reach them through the profile's
  // events.
  Profile().SetSoftCurrency(0);
  Profile().SetHardCurrency(7);
  Profile().SetEnergy(3);
  Profile().SetNickname("Renamed");
  Profile().ChangeEquippedTankByIndex(1);
  Wait(0.5);
  EXPECT_EQ(ui.TextOf(Top(), "_softCurrencyLabel"), "0");
  EXPECT_EQ(ui.TextOf(Top(), "_hardCurrencyLabel"), "7");
  // Only the part before the slash is compared, as the maximum depends on the player.
  EXPECT_THAT(ui.TextOf(Top(), "_textEnergy"), testing::StartsWith("3/"));
  EXPECT_EQ(ui.TextOf(Top(), "_userName"), "Renamed");
  EXPECT_TRUE(slot(1).equippedMark->ActiveSelf());

  const DateTime now = App::ServerTime(), later = now.AddDays(1);
  // The order is under way until Deliver, which must light both the tip on the slot and the mark
  // on the bar without a call to Show.
  const OrderPtr order = Framework::MakeTask<StoreOrder>(
      Profile().EquippedTanks()[2]->GetBuyablePartUpgrade(TankPartName::Engine), later, later, now);
  Profile().Orders().Add(order);
  order->Deliver();
  EXPECT_TRUE(slot(2).claimTip->ActiveSelf());
  EXPECT_TRUE(ui.Part(Bottom(), "_arrivedCustom").ActiveSelf());

  Rest();                  // A page that has come by itself hides the menu.
  App::SetUserEmails({});  // Notices light the same mark.
  // Unread comes first and read second, so the mark is seen to light up and then to go out.
  for (const int status :
       {HandlerResponses::Email::EMAIL_UNREAD, HandlerResponses::Email::EMAIL_READ}) {
    App::SetMailboxEmails({{.status = status, .startTime = now, .endTime = later}});
    // Setting the mailbox is not enough; this event makes the bar look at it again.
    App::UpdateEmailNotificationAction().Raise(UniqueId());
    EXPECT_EQ(ui.Visible(Top(), "_sideBarNotificationIcon"),
              status == HandlerResponses::Email::EMAIL_UNREAD);
  }

  // In the bottom bar, the free item hides the mark of a promotion until it is claimed.
  App::Activity()._doubleActivity = {
      .softDiscount = 200, .softStartDate = now.AddDays(-1), .softEndDate = later};
  // The promotion was written straight into the activity's data, so an event that the marks in
  // both bars listen to is raised to have them worked out again.
  App::FreeItemManager().Refreshed.Raise();
  const bool isAlone = !StoreNews::OtherOfferWaits();  // An offer that waits hides it too.
  // In the top bar the two marks exclude each other, and whether another offer waits decides which
  // one shows.
  EXPECT_EQ(ui.Visible(Top(), "_storeButtonFreeAlert"), !isAlone);
  EXPECT_EQ(ui.Visible(Top(), "_hasActivity"), isAlone);
  EXPECT_TRUE(ui.Part(Bottom(), "_hasFreeItem").ActiveSelf());
  EXPECT_FALSE(ui.Part(Bottom(), "_hasActivity").ActiveSelf());
  // The claim puts out the mark of the free item at once, before the bar is shown again.
  App::FreeItemManager().Claim();
  EXPECT_FALSE(ui.Part(Bottom(), "_hasFreeItem").ActiveSelf());
  // With the free item gone, the promotion's mark may appear in the bottom bar, unless another
  // offer waits.
  Bottom()->Show();
  EXPECT_EQ(ui.Part(Bottom(), "_hasActivity").ActiveSelf(), isAlone);
}

}  // namespace
