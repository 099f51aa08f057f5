/*
 * Works out what to show of a battle's pay and fills the panel's columns, table, chest, tokens and
 * tanks. `SetReward` is the entry point: it builds the pay once without VIP and once with it,
 * picks the player's own, and hands the parts to the smaller widgets. The game mode decides which
 * parts appear at all. `SetReward` also stores whether VIP adds anything, and `IsVipColorSet`
 * relies on that, so the reward has to be set before the columns are emphasised. The remaining
 * colour methods each change a part of that emphasis.
 */
#include "match/results/window/results_reward_panel.h"

#include "app/session.h"
#include "battle/end_game_reward.h"
#include "battle/session/tank_network_manager.h"
#include "core/text/amount_texts.h"
#include "data/definition_host.h"
#include "data/tokens/token_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/text/text.h"
#include "engine/input/input.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/kit/reward_tile.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ResultsRewardPanel);

namespace {

constexpr Color kVipColor = Color::Rgb(0xF2A93B), kNoVipColor = Color::Rgb(0x767676);

std::string Gain(int amount) { return "+" + Utils::MinifyLong(amount); }
// Takes the factor itself: 1.5 gives "150%". For the addition alone the caller subtracts 1 first,
// which gives "50%".
std::string Percent(float factor) { return fmt::format("{}%", RoundToInt(factor * 100)); }

// VIP adds nothing to a commander's battle, and a points war pays only its own points. A team match
// pays tokens, so there VIP only adds to the coins that the player has picked up.
bool VipPays(const LootAmounts& loot) {
  // A VIP's loot of 120 against 100 counts, while equal loot does not, and then the VIP column
  // stays hidden.
  if (Session().IsTeamMatchMode()) return loot.softPremium > loot.soft;
  return !DefinitionHost::Current().InPveBattle() && !Session().IsIntegralWarMode();
}

// Decides whether a missing chest is worth a notice. In the other modes its absence says nothing,
// so `SetReward` shows neither chest nor notice.
bool WinnersGetChests() {
  return !DefinitionHost::Current().InPveBattle() && !Session().IsIntegralWarMode() &&
         !Session().IsBountyWarMode() && !Session().IsTeamMatchMode();
}

}  // namespace

// One entry for each slot of the troop. `ShowTanks` takes its number of slots from this size.
void ResultsRewardPanel::Defaults() { _tanks.resize(User::Profile::EquippedTanksCount); }

void ResultsRewardPanel::Wire(Wiring& w) {
  w.Control("CloseDetails", [this] { ShowDetails(false); });
  w.StartsHidden(_details, _vipRule, _noVipRule, _vipTime, _chest);
}

void ResultsRewardPanel::ShowDetails(bool show) { _details->SetActive(show); }

void ResultsRewardPanel::OnFrame() {
  if (_details->ActiveSelf() && Service<Input>().Up(Key::Escape)) ShowDetails(false);
}

void ResultsRewardPanel::SetReward(const EndGameReward& reward, const LootAmounts& loot) {
  using Utils::MinifyLong;
  const bool vip = App::UserProfile().HasVip();
  // Without a VIP's share there is only one column, and nothing to compare.
  const bool vipPays = _vipPays = VipPays(loot);
  const BattlePay plain = BattlePay::Of(reward, loot, false);
  // Where VIP adds nothing this equals `plain`, so `own` is right for a VIP in those modes too.
  const BattlePay premium = BattlePay::Of(reward, loot, vipPays);
  const BattlePay& own = vip ? premium : plain;
  _noVipColumn->Show(plain);
  // Comes after `Show`, which would otherwise write the coins over the war points.
  if (Session().IsIntegralWarMode()) _noVipColumn->ShowWarPoints(reward.integral);
  _vipColumn->Show(premium);
  _vipColumn->SetActive(vipPays);
  if (!vipPays) _noVipColumn->SetTitle(LocalizationKey("results.drillPay").GetLocalized());

  const float factor = UserLocalProfileData::BattleRewardMultiplier();
  _vipRewardeAddition->SetText(_vipAdditionKey.GetLocalized("+" + Percent(factor - 1)));
  _hardCurrencyLoot->SetText(MinifyLong(own.gems));
  _softCurrencyLoot->SetText(
      MinifyLong(vip ? reward.softCurrencyRewardTotalPremium : plain.coinLoot + plain.coinLeague));
  _gasLoot->SetText(MinifyLong(own.gas));

  // The coins in this row and the next are those without VIP, because VIP's factor has a row of
  // its own below.
  _combatReward->Show(Gain(plain.coinLoot), {}, Gain(own.gems), Gain(own.gas));
  _rankReward->Show(Gain(plain.coinLeague), Gain(reward.globalTP));
  // An empty text makes the row show "/" in place of a factor.
  const std::string vipFactor = vipPays ? Percent(factor) : "";
  _vipBouns->Show(vipFactor, vipFactor);
  SetAdditionInfo(reward.settlementRewardMultiplier, vip);
  _totalReward->Show(MinifyLong(own.coins), MinifyLong(own.globalPoints), MinifyLong(own.gems),
                     MinifyLong(own.gas));
  _vipMask->SetActive(vip && vipPays);

  _chest->SetActive(reward.prize.has_value());
  _noChest->SetActive(!reward.prize && WinnersGetChests());
  ShowTokens(reward.teamReward);
  if (reward.prize) _chest->Show(*reward.prize, vip);
  // A team match pays no tech points to the tanks, so they are hidden. The bonus text is only for
  // a player without VIP in a mode where VIP would pay more.
  ShowTanks(own.localPoints, !reward.teamReward && !Session().IsTeamMatchMode(),
            vip || !vipPays ? "" : _tankBonusKey.GetLocalized(Percent(factor)));
  if (vip && vipPays) ClockVipTime();
}

void ResultsRewardPanel::SetAdditionInfo(
    const std::optional<HandlerResponses::Metagame::SettlementRewardMultiplier>& multiplier,
    bool vip) {
  // Without a multiplier the row still gets written, with "/" in its cells, and the columns are
  // left alone.
  if (!multiplier) return _tankNumAddition->Show({}, {});
  const std::string text = _battleScoreMultiplierKey.GetLocalized(multiplier->soft);
  _noVipColumn->ShowMultiplier(text, !vip);
  _vipColumn->ShowMultiplier(text, vip);
  // A factor of 1 or less adds nothing and leaves the cell empty; 1.5 gives 150%.
  const auto cell = [](float factor) { return factor > 1 ? Format("{0}%", factor * 100) : ""; };
  _tankNumAddition->Show(cell(multiplier->soft), cell(multiplier->techTreePoints));
}

// A team battle pays tokens in place of chests.
void ResultsRewardPanel::ShowTokens(const std::optional<TokenItemReward>& reward) {
  // The section follows the mode and the tokens follow the reward, so a team match without tokens
  // still shows its text.
  _teamPay->SetActive(Session().IsTeamMatchMode());
  _tokens->SetActive(reward.has_value());
  if (reward) _tokens->Show({reward->tankTokenData->Thumbnail(), reward->amount});
  _teamPayText->SetText(
      LocalizationKey(reward ? "results.teamTokens" : "team.noTokens").GetLocalized());
}

void ResultsRewardPanel::ShowTanks(int points, bool paid, const std::string& vipBonus) {
  const auto& troop = App::UserProfile().EquippedTanks();
  for (size_t slot = 0; slot < _tanks.size(); ++slot) {
    // The troop may be shorter than the row of slots or have empty places. The size is tested
    // before the slot is read.
    const bool shown = paid && slot < troop.size() && troop[slot];
    _tanks[slot]->SetActive(shown);
    if (shown) _tanks[slot]->Show(*troop[slot], points, vipBonus);
  }
  // Has to follow the loop, since it hides the whole block if no tank in it was shown.
  _troop->SetActive(std::ranges::any_of(_tanks, &ResultsTankPoints::ActiveSelf));
}

void ResultsRewardPanel::ClockVipTime() {
  _vipTime->SetActive(true);
  ui::StartCountdown(_vipTimeLeft, App::UserProfile().VipEndingDate());
}

void ResultsRewardPanel::IsVipColorSet(bool isVip, bool rules) {
  // With only one column on show there is nothing to emphasise.
  if (!_vipPays) return;
  (isVip ? _vipColumn : _noVipColumn)->SetDimmed(false);
  _vipColumn->SetSelected(isVip);
  _noVipColumn->SetSelected(!isVip);
  IsVipColor(isVip, rules);
}

// Dims one column but does not brighten the other; `IsVipColorSet` does that first. It also skips
// the test of `_vipPays`, so direct callers get the change in every mode.
void ResultsRewardPanel::IsVipColor(bool isVip, bool rules) {
  (isVip ? _noVipColumn : _vipColumn)->SetDimmed(true);
  _vipRule->SetActive(isVip && rules);
  _noVipRule->SetActive(!isVip && rules);
  _vipBouns->SetColor(isVip ? kVipColor : kNoVipColor);
}

void ResultsRewardPanel::RefreshVipColorInfo() { _vipColumn->SetDimmed(false); }

// Acts only after the player's second battle, and puts the emphasis on the column without VIP
// whatever the player has.
void ResultsRewardPanel::RefreshColorInfo() {
  if (App::UserProfile().Stats().Battles != 2) return;
  _vipColumn->SetDimmed(true);
  _vipColumn->SetSelected(false);
  _noVipColumn->SetDimmed(false);
  _noVipColumn->SetSelected(true);
}

void ResultsRewardPanel::SetVipColumnOnTop(bool onTop) {
  constexpr int kOverTheMask = 8;
  // The first call adds the layer, and later calls find the same one again.
  Canvas& layer = _vipColumn->Object().GetOrAddComponent<Canvas>();
  onTop ? layer.SetSortingOrder(kOverTheMask) : layer.SetOverrideSorting(false);
}
