/*
 * Decides, from the type and data of a held item, which text describes it, which caption its
 * button has and what a press does. The caption and the action come from the same row, found by
 * UseOf, so the button can't promise one thing and do another. Some actions spend the item through
 * a request and report the result in a toast; the others lead to a screen, after checking where
 * needed that the feature is open.
 */
#include "garage/inventory/use/uses.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/exchange.h"
#include "commerce/store/window/store_window.h"
#include "data/customs/timed_gear.h"
#include "data/progress/player_level_data.h"
#include "data/tokens/commander_data.h"
#include "data/tokens/currency_tokens.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_details_window.h"
#include "garage/commanders/commander_manager.h"
#include "garage/inventory/items/held_item.h"
#include "garage/inventory/use/consume_item.h"
#include "garage/inventory/use/part_cards.h"
#include "garage/rewards/cells/reward_effects.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/troop_screens.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

namespace {

using HeldType = HandlerResponses::ConsumableType;

void Tell(const LocalizationKey& text, const auto&... parameters) {
  App::GameEventsController().PlainTextPrompt(text.GetLocalized(parameters...));
}

// The toast waits for the answer to the request, because only then is it known whether the item
// was used.
void UseEnergy(const HeldItem& item) {
  App::ConsumeItemTask(
      item.entry, [](bool used) { Tell(used ? "inventory.energyUsed" : "inventory.useFailed"); });
}

void GoToTanks(const HeldItem&) {
  ui::Sounds().PlayBottomBarButtons();
  App::ShowTankStore();
}

void GoToGems(const HeldItem&) {
  ui::Sounds().PlayOpenStore();
  ui::Get<StoreWindow>()->ShowHard();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

void GoToPrizeDraw(const HeldItem&) {
  // Without metadata there is no draw to show, so the player gets a toast instead of the screen.
  if (!App::GashaponManager().Metadata()) return Tell("inventory.drawClosed");
  App::GashaponManager().ShowScreen();
}

void GoToPointsStore(const HeldItem&) {
  if (!App::IntegralShopManager().IsInActivityTime()) return Tell("inventory.pointsStoreClosed");
  App::IntegralShopManager().ShowIntegralWindow();
}

// Whether the player's level is too low for commanders. In that case a toast says so.
bool CommandersAreLocked() {
  const Def<PlayerLevelData> level = App::UserProfileData().CommanderLevelUnlocked();
  // Reaching the level is enough: with an unlock level of 10, a player at 10 passes and one at 9
  // gets the toast. If no unlock level is set, nothing is locked.
  if (!level || App::UserProfile().Level() >= level->Level()) return false;
  Tell("inventory.commandersLocked", level->Level());
  return true;
}

void GoToCommanders(const HeldItem& item) {
  if (CommandersAreLocked()) return;
  const auto fragment = item.data.As<CommanderFragmentData>();
  // Only an exclusive fragment belongs to one commander. Medals, other fragments and a commander
  // that can't be found all leave `commander` null and lead to the full list.
  const bool isForOne = fragment && fragment->FragmentType() == CommanderFragmentType::Exclusive;
  const Def<CommanderData> commander =
      isForOne ? App::Get<CommanderController>().GetRole(fragment) : nullptr;
  if (!commander) return App::CommanderManager().ShowCommanderList();
  ui::Get<CommanderDetailsWindow>()->Setup(commander);
  App::ScreenManager()->ShowScreen(Screens::CommanderDetailsScreen);
}

void BeginLoan(UniqueId card) {
  // Without a task there is no result to wait for, and no toast appears.
  if (const TaskPtr<bool> loan = App::CommanderManager().UseExperienceCardTask(card))
    loan->OnFinished(&App::InventoryNotification(), [](auto& task) {
      // A task that ends without a result counts as refused, so the player is still told.
      Tell(task.ResultOr(false) ? "inventory.loanBegun" : "inventory.useFailed");
    });
}

// Asks the player first if the commander is on loan already. For a commander whom the player owns,
// the card must offer a better one.
void UseLoan(const HeldItem& item) {
  const auto card = item.data.As<::ExperienceCard>();
  if (!card || CommandersAreLocked()) return;
  const auto* own = App::CommanderManager().GetRoleResult(card->RoleId());
  // Pairs compare stars first and levels only on equal stars. An own commander with 4 stars at
  // level 1 makes a card with 3 stars at level 50 useless, while 3 stars at level 10 still gain
  // from a card with 3 stars at level 12. An exact match is refused too.
  if (own && std::pair(own->star, own->level) >= std::pair(card->Star(), card->Level()))
    return Tell("inventory.loanUseless", card->CommanderName());
  // With no loan running for this commander there is nothing to ask, so the new one begins at
  // once.
  if (!App::CommanderManager().GetExperienceRoleResult(card->RoleId()))
    return BeginLoan(IdOf(card));
  // The answer comes after this method has returned, so the handler keeps a copy of the card's id
  // and not the reference to the item.
  PopUp::Build()
      .WithNoYes(card->CommanderName(), LocalizationKey("inventory.loanAgain"),
                 [id = IdOf(card)] { BeginLoan(id); })
      .Show();
}

struct Use {
  HeldItem::Type type;
  const char* caption;
  void (*run)(const HeldItem&);
};

// One row per type; the search takes the first match, so a second row for a type would never be
// reached. A type without a row gets the general caption and a button that does nothing through
// UseHeldItem.
constexpr Use kUses[] = {
    {HeldType::UnlimitedEnergy, "inventory.use", UseEnergy},
    {HeldType::Token, "inventory.toTanks", GoToTanks},
    {HeldType::PointCurrency, "inventory.toStore", GoToGems},
    {HeldType::RaffleTickets, "inventory.toDraw", GoToPrizeDraw},
    {HeldType::IntegralWar, "inventory.toPointsStore", GoToPointsStore},
    {HeldType::CommanderMedal, "inventory.toCommanders", GoToCommanders},
    {HeldType::CommanderFragment, "inventory.toCommanders", GoToCommanders},
    {HeldType::ExperienceCard, "inventory.use", UseLoan},
    {HeldType::PartUpgradeDiscountCard, "inventory.toUpgrades",
     [](const HeldItem&) { ShowPart(PlaceForDiscount()); }},
    {HeldType::PartFinishUpgradeCard, "inventory.toUpgrades",
     [](const HeldItem&) { ShowPart(PlaceOfRunningUpgrade()); }},
    {HeldType::PartReduceWaitTimeCard, "inventory.toUpgrades",
     [](const HeldItem&) { ShowPart(PlaceOfRunningUpgrade()); }},
};

const Use* UseOf(const HeldItem& item) {
  static constexpr Use kSpend{HeldType::Token, "inventory.toStore",
                              [](const HeldItem&) { App::ShowExchange(); }};
  // Currency tokens are recognised by their data before the table is searched, so they lead to the
  // exchange whatever row their type has. The type inside kSpend is only a filler that nobody
  // reads.
  if (const auto token = item.data.As<TokenData>(); token && IsCurrency(*token)) return &kSpend;
  const auto found = std::ranges::find(kUses, item.type, &Use::type);
  return found == std::end(kUses) ? nullptr : found;
}

}  // namespace

// The order of the tests matters. Special kinds come before the general TokenData test, so that an
// item matching both gets its own text. What no test claims falls through to the description
// recorded for its reward type, filled in with the item's hours.
std::string DescriptionOf(const HeldItem& item) {
  if (const auto card = item.data.As<::PartUpgradeDiscountCard>())
    return card->DiscountPercentage();
  if (const auto skip = item.data.As<::PartReduceWaitTimeCard>())
    return skip->DescriptionKey().GetLocalized(Rewards::HoursText(skip->ReduceHours()));
  if (const auto war = item.data.As<IntegralTokenData>()) return war->GetDescription();
  if (const auto loan = item.data.As<::ExperienceCard>())
    return loan->DescriptionKey().GetLocalized(loan->Star(), loan->CommanderName());
  // Only exclusive fragments can name a commander here; the others go on to the tests below.
  if (const auto fragment = item.data.As<CommanderFragmentData>();
      fragment && fragment->FragmentType() == CommanderFragmentType::Exclusive)
    return LocalizationKey("prize.fragment.about").GetLocalized(fragment->CommanderName());
  if (const auto token = item.data.As<TokenData>()) return token->Description();
  const LocalizationKey about =
      RewardItemBaseUtil::RecordOf(item.AsReward().Type()).DescriptionKey();
  if (item.data.As<TimedGearData>()) {
    // Gear with no effect would leave a gap in the general sentence, so it gets a text of its own.
    const std::string effect = Rewards::EffectOfGear(item.data);
    return effect.empty() ? LocalizationKey("inventory.justLooks").GetLocalized()
                          : about.GetLocalized(effect);
  }
  return about.GetLocalized(item.Hours());
}

std::string UseTextOf(const HeldItem& item) {
  const Use* use = UseOf(item);
  return LocalizationKey(use ? use->caption : "inventory.use").GetLocalized();
}

void UseHeldItem(const HeldItem& item) {
  if (const Use* use = UseOf(item)) use->run(item);
}
