/*
 * Sells levels of a battle pass for hard currency. `Refresh` copies the running pass and its
 * season and finds the level reached; `SetupTargetLevel` then bounds the number of levels, from
 * which the price and the reward tiles follow. The other methods index the season with `_current`
 * and `_targetLevel`, so they need a `Refresh` that has succeeded. `BuyLevel` checks the balance,
 * asks the player, compares the pass with what was shown and only then sends the claim.
 */
#include "events/passport/passport_purchase_popup.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/commerce/rewards.h"
#include "core/types/convert_all.h"
#include "data/activity/pass_price.h"
#include "data/rewards/annexes.h"
#include "data/themes/pass_port_ui_data.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_tiles.h"
#include "events/passport/passport_window.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/amounts.h"
#include "ui/garage_audio.h"
#include "ui/kit/price_button.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(PassportPurchasePopup);

namespace {

// The number of levels chosen whenever the popup opens. With fewer levels left, it is cut down to
// those.
constexpr int kOfferedLevels = 5;

// Coins first. What the list does not name comes last.
size_t PlaceOf(const PassportUtil::RewardEntry& entry) {
  using enum PassportUtil::PassportRewardItemType;
  static constexpr std::array kOrder{
      SoftCurrency,        HardCurrency, Energy,    TechTreePoints,
      LocalTechTreePoints, Score,        VipPoints, TankShredCurrency,
      PowerUpCards,        Ammos,        Patterns,  Decals,
      UnlimitedEnergies,   Chests,       Tanks,     TankToken};
  // The place is the index in the list, 0 to 15. A kind that is not found gives 16, the index of
  // the end, and so sorts last.
  return std::ranges::find(kOrder, entry.kind) - kOrder.begin();
}

// Equal rewards of several levels share a tile.
std::vector<ui::RewardLook> GroupedLooks(const LocalAnnex& annex) {
  std::vector<PassportUtil::RewardEntry> groups;
  for (const PassportUtil::RewardEntry& entry : Rewards::EntriesOf(annex)) {
    // Both the kind and the item must match. Three levels with 100 coins each become one tile of
    // 300, while two different decals keep a tile each.
    const auto same = std::ranges::find_if(groups, [&](const auto& group) {
      return group.kind == entry.kind && group.item == entry.item;
    });
    if (same == groups.end())
      groups.push_back(entry);
    else
      same->amount = User::SaturatingAdd(same->amount, entry.amount);
  }
  // The sort must be stable: groups of the same kind then stay in the order in which the levels
  // brought them.
  std::ranges::stable_sort(groups, {}, PlaceOf);
  return ConvertAll(groups, [](const PassportUtil::RewardEntry& group) {
    ui::RewardLook look = Rewards::LookOf(group);
    // For timed items, the tile shows the hours instead of the amount, so the amount is added.
    if (!look.text.empty() && group.amount > 1) look.text += fmt::format(" x{}", group.amount);
    return look;
  });
}

// Books the price in the profile once the server has sold the levels. The balance changes before
// `Changed` is raised, so windows that redraw show the new amount.
void PayForLevels(int category, int cost) {
  App::UserProfile().ApplyCurrencyChange(CurrencyChange(0, -cost));
  Analytics::ChangeCurrencyAnalytics(Currency::Hard, -cost, "BuyPassportLevel", "");
  Analytics::PassportBuyLevel(category, cost);
  if (auto* manager = App::Find<PassportManager>()) manager->Changed.Raise(category);
}

}  // namespace

void PassportPurchasePopup::Wire(Wiring& w) {
  w.Click(_plusButton, &PassportPurchasePopup::OnPlus);
  w.Click(_reduceButton, &PassportPurchasePopup::OnReduce);
  w.Click(_buyButton, &PassportPurchasePopup::BuyLevel);
  w.Click(_gotoExtraButton, &PassportPurchasePopup::PurchaseExtra);
  w.Click(_unlockExtraButton, &PassportPurchasePopup::PurchaseExtra);
}

void PassportPurchasePopup::OnCreated() {
  Window::OnCreated();
  if (auto* manager = App::Find<PassportManager>())
    manager->Changed.Bind(this, [this](int category) {
      // Changes of other passes do not matter here. A popup that is being dismissed is left alone,
      // as `Refresh` might close it a second time.
      if (category == _category && ActiveInHierarchy() && !Dismissing()) Refresh();
    });
}

void PassportPurchasePopup::Show() {
  Window::Show();
  _buyButton->SetInteractable(true);
  _targetLevel = kOfferedLevels;
  // Categories other than 1 get the texts of category 0.
  const bool isHonour = _category == User::Activity::MilitaryMeritCategory_1;
  _typeTipsText->SetText((isHonour ? _category1TypeTipsKey : _category0TypeTipsKey).GetLocalized());
  _unlockExtraTipsText->SetText(
      (isHonour ? _category1UnlockExtraTipsKey : _category0UnlockExtraTipsKey).GetLocalized());
  // Must come before the picture is asked for, because it fills `_pass`, which names the season.
  Refresh();
  App::CurrentPassPortUiData(_pass.eventId.ToString(),
                             [self = Ref(this)](const Def<PassPortUIData>& theme) {
                               if (self && theme && theme->BuyLevelWindowBg())
                                 self->_backgroundImage->SetSprite(theme->BuyLevelWindowBg());
                             });
}

void PassportPurchasePopup::Refresh() {
  const auto* pass = PassportManager::RunningPass(_category);
  const User::MilitaryMeritData* season = PassportUtil::SeasonOf(pass);
  if (!season || season->contents.empty()) return App::ScreenManager()->Close(this);
  // Copies are kept so that the offer on screen stays consistent even if the profile's record is
  // replaced. `BuyLevel` compares the score in this copy with the live one.
  _pass = *pass;
  _militaryMerit = *season;
  // Finds the first level whose target is above the score, which needs the levels sorted by
  // target. With targets 100, 200 and 300, a score of 200 gives index 2, so `_current` is 1. A
  // score of 50 gives index 0, so `_current` is -1: no level has been reached yet.
  const auto next = std::ranges::upper_bound(season->contents, pass->totalScores, {},
                                             &User::MilitaryMeritContent::target);
  _current = static_cast<int>(next - season->contents.begin()) - 1;
  const int left = static_cast<int>(season->contents.size()) - _current - 1;
  // With the last level reached there is nothing to sell. Leaving here also guarantees
  // `SetupTargetLevel` at least one level.
  if (left <= 0) return App::ScreenManager()->Close(this);
  // The player's choice survives a refresh, but is bounded again, as fewer levels may be left now.
  SetupTargetLevel(_targetLevel);
}

// Valid only while `_targetLevel` lies between 1 and the number of levels left; the index then
// ends at the last level at most.
const User::MilitaryMeritContent& PassportPurchasePopup::Target() const {
  return _militaryMerit->contents[_current + _targetLevel];
}

// Only the missing score is paid for: with a score of 150 and a target of 300, the price is that
// of 150 points. The target is above the score by the search in `Refresh`, so the difference is
// positive.
int PassportPurchasePopup::GetNeedCost() const {
  return User::PriceOfPassScore(_militaryMerit->config.convertRate,
                                Target().target - _pass.totalScores);
}

void PassportPurchasePopup::SetupTargetLevel(int count) {
  const int left = static_cast<int>(_militaryMerit->contents.size()) - _current - 1;
  // Needs `left` to be at least 1, or the bounds of the clamp would be reversed. A count of 5 with
  // 3 levels left becomes 3, and the plus button goes off.
  _targetLevel = std::clamp(count, 1, left);
  _plusButton->SetInteractable(_targetLevel < left);
  _reduceButton->SetInteractable(_targetLevel > 1);
  _targetLevelText->SetText(std::to_string(_targetLevel));
  // Levels are counted from 1 for the player, but `_current` is an index from 0. With `_current`
  // at 1 and two levels to buy, the text names level 4.
  _tipsText->SetText(
      LocalizationKey("pass.buyLevels.reach").GetLocalized(_current + _targetLevel + 1));
  const int cost = GetNeedCost();
  _buyButton->Show({.currency = Currency::Hard, .amount = cost});
  SetRewardItems(_targetLevel);
}

void PassportPurchasePopup::SetRewardItems(int count) {
  LocalAnnex sum;
  // Starts behind the level already reached and includes the target. The extra side counts only
  // for a player who owns that track.
  for (int level = _current + 1; level <= _current + count; ++level) {
    const User::MilitaryMeritContent& content = _militaryMerit->contents[level];
    Utils::EmailAnnexMerge(sum, content.rewards);
    if (_pass.hasExtraRewards) Utils::EmailAnnexMerge(sum, content.extraRewards);
  }
  const auto looks = GroupedLooks(sum);
  ShowOnTiles(_items, *_passportRewardItemTemplate, *_rewardItemParent, looks);
  // If the chosen levels bring nothing without the extra track, the popup points to that track
  // instead, and the buy button is hidden below.
  const bool leadsToExtra = looks.empty() && !_pass.hasExtraRewards;
  _noRewardPanel->SetActive(looks.empty());
  _unlockExtraTipsText->SetActive(leadsToExtra);
  _gotoExtraButton->SetActive(leadsToExtra && _category == User::Activity::MilitaryMeritCategory_0);
  _unlockExtraButton->SetActive(leadsToExtra &&
                                _category == User::Activity::MilitaryMeritCategory_1);
  _buyButton->SetActive(!looks.empty());
}

void PassportPurchasePopup::BuyLevel() {
  // The terms are fixed before the question is asked. `Refresh` can change the members while the
  // question is open, but the player has agreed to these values.
  const int cost = GetNeedCost(), target = Target().target, category = _category,
            season = _pass.round, score = _pass.totalScores;
  if (cost > App::UserProfile().HardCurrency())
    return App::ShowShortage(Currency::Hard, cost, "BuyPassportLevel");
  using Pass = PassportManager::PassPtr;
  App::Store().ConfirmPurchase(
      Store::QuestionFor(LocalizationKey("purchase.passLevels").GetLocalized(_targetLevel)), cost,
      Currency::Hard, [this, self = Ref(this), cost, target, category, season, score] {
        // The popup may have been destroyed before the player answers; `this` must not be touched
        // then.
        if (!self) return;
        // While the question stood open, the season may have ended, or the score have grown.
        const auto* pass = PassportManager::RunningPass(category);
        // The price was worked out from the old score. If 50 of 150 missing points have been
        // earned meanwhile, the player would pay for all 150, so the purchase is called off with a
        // message.
        if (!pass || pass->round != season || pass->totalScores != score)
          return App::GameEventsController().PlainTextPrompt(
              LocalizationKey("pass.buyLevels.changed").GetLocalized());
        ui::Sounds().PlayCoinsBuySpendButton();
        App::Claim<Pass>(this, {.id = fmt::format("battle pass levels {}", category),
                                .button = _buyButton,
                                .request =
                                    [=] {
                                      // The request names the score to reach, not a number of
                                      // levels.
                                      return App::GetMetagameHandlerClient().ConvertMilitaryMerit(
                                          category, target);
                                    },
                                .pay = [=](const Pass&) { PayForLevels(category, cost); },
                                .reveal =
                                    [this](const Pass&) {
                                      App::GameEventsController().PlainTextPrompt(
                                          LocalizationKey("pass.buyLevels.done").GetLocalized());
                                      App::ScreenManager()->Close(this);
                                    },
                                // The server may have sold the levels although its answer was lost.
                                .failed = [] { App::ResyncServer(); }});
      });
}

// Categories other than 0 have no popup with a choice of packs, so their order starts at once.
void PassportPurchasePopup::PurchaseExtra() {
  App::ScreenManager()->Close(this);
  if (_category == User::Activity::MilitaryMeritCategory_0)
    return PassportPurchaseExtraPopup::Open(_category);
  if (_category == User::Activity::MilitaryMeritCategory_1)
    MilitaryMeritWindow->NeedCollectAllReward = true;
  App::Get<PassportManager>().BuyExtraTrack(_category, PassportManager::TrackPack(_category));
}
