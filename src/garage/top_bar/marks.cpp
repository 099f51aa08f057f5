/*
 * Switches the top bar's marks for store offers, mail and chat. FollowOffers and FollowChat bind
 * the Check methods to the events of the managers, and each Check reads the present state afresh,
 * so it need not know which event called it. FollowChat also runs its first check itself, while
 * the first check of offers and mail is left to the code that follows the profile.
 */
#include "app/session.h"
#include "app/shared/show_rules.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/purchase_state.h"
#include "data/clans/player_clan_data.h"
#include "garage/home/store_news.h"
#include "garage/side_bar/side_bar_window.h"
#include "garage/top_bar/top_bar.h"
#include "metagame/records/user/email.h"
#include "profile/local_profile.h"
#include "social/chat/battle_invites_message_controller.h"
#include "social/chat/messages_controller.h"
#include "social/mail/inbox_message_controller.h"
#include "social/mail/mail.h"
#include "social/mail/notice_board.h"

namespace {

bool EnableStoreAlert() { return App::CanShowNotications(); }

bool MailWaits() {
  const auto& clans = App::UserProfile().PlayerClan();
  // A pending clan invite lights the mail mark by itself, without a look at the mails.
  if (clans && clans->HasPendingInvites()) return true;
  const auto waits = [](const App::NewEmailData& mail) {
    return mail.Status() == HandlerResponses::Email::EMAIL_UNREAD ||
           mail.Status() == HandlerResponses::Email::EMAIL_AVAILABLE_REWARD;
  };
  // A mail with a gift code is no mail to the player, so `MailboxEmails` has too many.
  return std::ranges::any_of(App::MailboxDatas(), waits) ||
         std::ranges::any_of(App::Inboxes(), [](const auto& message) {
           return !InboxMessageController::IsInboxSeen(message->InboxId);
         });
}

bool MailHoldsReward() {
  // Whether the mail has been read plays no part here: the gift icon stays until the reward is
  // received.
  return std::ranges::any_of(App::MailboxDatas(), [](const App::NewEmailData& mail) {
    return mail.HasReward() && !mail.IsReceivedStatus();
  });
}

}  // namespace

void TopBar::FollowOffers() {
  for (Event<>* refreshed :
       {&App::RemoteOffersManager().OffersRefreshed, &App::UserOffersManager().OffersRefreshed,
        &App::WarAidManager().OffersRefreshed}) {
    refreshed->Bind(this, &TopBar::CheckOffers);
  }
  // Unlike the managers above, this controller may be absent, and then there is nothing to bind.
  if (auto* tanks = App::Find<FullLevelTankController>())
    tanks->OffersRefreshed.Bind(this, &TopBar::CheckOffers);
  // Only the store alert goes out when the offers are seen. The marks set by CheckFreeItem stay
  // until that method runs again.
  App::OffersSeen().Bind(this, [this] { _storeButtonAlert->SetActive(false); });
  for (Event<>* changed : {&App::FreeItemManager().Refreshed, &App::FreeItemManager().Claimed})
    changed->Bind(this, &TopBar::CheckFreeItem);
  App::UpdateEmailNotificationAction().Bind(this, [this] { CheckHasNotification(); });
  for (Event<>* changed : {&App::UpdateEmails(), &App::UpdateDeletedEmails()})
    changed->Bind(this, &TopBar::CheckHasNotification);
}

void TopBar::CheckOffers() {
  // EnableStoreAlert holds back only the unseen offers. A running promotion or another waiting
  // offer lights the alert regardless.
  _storeButtonAlert->SetActive((StoreNews::HasUnseenOffers() && EnableStoreAlert()) ||
                               StoreNews::PromotionRuns() || StoreNews::OtherOfferWaits());
  CheckFreeItem();
}

void TopBar::CheckFreeItem() {
  const bool offerWaits = StoreNews::OtherOfferWaits();
  // These two marks exclude each other, and the waiting offer goes before the promotion. When both
  // conditions hold, only the free alert shows; when EnableStoreAlert is false, neither does.
  _storeButtonFreeAlert->SetActive(offerWaits && EnableStoreAlert());
  _hasActivity->SetActive(!offerWaits && StoreNews::PromotionRuns() && EnableStoreAlert());
}

void TopBar::CheckHasNotification() {
  const bool mailWaits = MailWaits();
  // The side bar's window may not exist at this moment. The icons on the top bar itself are set
  // either way.
  if (const auto menu = ui::Find<SideBarWindow>()) {
    menu->MailBoxNotificationStatus(mailWaits);
    menu->LegionNotificationStatus(false);
    menu->NoticeNotificationStatus(App::HasNewNotice());
  }
  _sideBarNotificationIcon->SetActive(mailWaits || App::HasNewNotice());
  _sideBarGiftIcon->SetActive(MailHoldsReward());
}

void TopBar::FollowChat() {
  auto* rooms = App::Find<MessagesController>();
  // Without the controller nothing is bound, and both chat marks stay hidden as Wire left them.
  if (!rooms) return;
  rooms->Refreshed.Bind(this, &TopBar::CheckChat);
  App::BattleInvites().AddOrRemovePartyAction.Bind(this, &TopBar::CheckChat);
  CheckChat();
}

void TopBar::CheckChat() {
  // Party invites go before messages: with one invite and five unread messages, only the squad
  // icon shows.
  const bool squads = App::BattleInvites().PartysNumber() > 0;
  _squadIconTopBar->SetActive(squads);
  _newMessagesTopBar->SetActive(!squads && App::MessagesController().HasUnread());
}
