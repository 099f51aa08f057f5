/*
 * Shows whether the clan can help with an upgrade that is being delivered, and sends the request.
 * `Show` stores the order and derives both buttons from it, the player's clan and any help already
 * asked for. The clan help events call it again with the stored order, so the buttons follow
 * changes without the owner's part. A tap reads the same stored order.
 */
#include "garage/action_panel/clan_help_buttons.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/help/clan_help_perks_popup.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(ClanHelpButtons);

namespace {

// Serves both as the type sent with a request and as the mark by which `Show` recognises research.
constexpr std::string_view kResearch = "techUpgrade";

// What the clan can speed up. Without a type it can't, or the wait is over.
struct Helped {
  UniqueId item;
  std::string_view type;
  // Explicit, so that the struct works in conditions but doesn't turn into a number by accident.
  explicit operator bool() const { return !type.empty(); }
};

// Only a pending delivery of a part or a tech tree upgrade qualifies. A null order, a finished one
// or any other goods give the empty result, which hides the buttons.
Helped HelpedOf(const OrderPtr& order) {
  if (!order || order->State() != OrderState::PendingDelivery) return {};
  const IBuyable* bought = order->Buyable().get();
  if (const auto* part = dynamic_cast<const BuyablePartUpgrade*>(bought))
    return {part->PartUpgrade().UniqueId(), "upgrade"};
  if (const auto* tech = dynamic_cast<const BuyableTechTreeUpgrade*>(bought))
    return {tech->Node().UniqueId(), kResearch};
  return {};
}

}  // namespace

void ClanHelpButtons::Wire(Wiring& w) {
  w.Click(_buttonRequestHelp, &ClanHelpButtons::RequestHelp);
}

void ClanHelpButtons::OnCreated() {
  // Without a running app there is no help manager to bind to.
  if (!App::IsValid()) return;
  ::ClanHelpManager& help = App::ClanHelpManager();
  for (Event<>* event : {&help.ClanHelpsLoaded, &help.ClanHelpChanged, &help.ClanHelpRemoved})
    event->Bind(this, [this] { Show(_order); });
}

void ClanHelpButtons::Show(const OrderPtr& order) {
  _order = order;
  const User::LocalProfile& profile = App::UserProfile();
  const bool inClan = profile.HasClan(), isEnabled = App::ClanHelpManager().IsFeatureEnabled();
  Helped upgrade = HelpedOf(order);
  const bool isResearch = upgrade.type == kResearch;
  // Clearing the type hides research help from everyone while the feature is off. A part is still
  // let through for a player without a clan, who gets the explanation from `RequestHelp`.
  if (isResearch && !isEnabled) upgrade = {};
  const auto* help =
      inClan && upgrade ? App::ClanHelpManager().GetPlayerHelpByItemId(upgrade.item) : nullptr;
  // With a part, those who can't join a clan yet learn from which level on they can.
  const bool canAsk = inClan ? isEnabled : !isResearch || profile.CanJoinClan();
  // Asking and having asked exclude each other: as soon as help exists for the item, its progress
  // replaces the request button.
  _buttonRequestHelp->SetActive(upgrade && canAsk && !help);
  _buttonRequestedHelp->SetActive(help);
  // The whole component disappears if neither button has a use.
  SetActive(_buttonRequestHelp->ActiveSelf() || help);
  if (help) _buttonRequestedHelp->SetSubtitle(help->HelpsReceived(), help->HelpsMax());
}

void ClanHelpButtons::RequestHelp() {
  ui::Sounds().PlaySideBarButtons();
  const User::LocalProfile& profile = App::UserProfile();
  if (profile.HasClan()) {
    // The order is examined again, since its delivery may have ended after the button was drawn.
    // An order with an empty id sends no request.
    if (const Helped upgrade = HelpedOf(_order); upgrade && !_order->UniqueId().IsEmpty())
      App::ClanHelpManager().RequestHelp(upgrade.item, upgrade.type);
    // Redraws even if nothing was sent, which removes a button that no longer applies.
    Show(_order);
  } else if (profile.CanJoinClan()) {
    App::ClanHelpManager().ShowHelpPerks();
  } else {
    App::GameEventsController().PlainTextPrompt(
        LocalizationKey("upgrades.clanLevel").GetLocalized(App::Clan().MinLevelToJoinClan()));
  }
}
