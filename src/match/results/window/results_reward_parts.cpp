/*
 * Computes the pay of a battle and draws the pieces that the reward panel is made of.
 * `BattlePay::Of` does the arithmetic, and the widgets below only format what they are given and
 * switch their parts on or off. A column takes a whole `BattlePay`, while table rows take finished
 * texts and the chest takes the prize itself. `ShowWarPoints` and `ShowMultiplier` add to a column
 * that `Show` has filled.
 */
#include "match/results/window/results_reward_parts.h"

#include "battle/end_game_reward.h"
#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/canvas_group.h"
#include "engine/world/component_class.h"
#include "ui/kit/labels.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ResultsPayColumn);
REGISTER_COMPONENT(ResultsChest);
REGISTER_COMPONENT(ResultsGridRow);
REGISTER_COMPONENT(ResultsTankPoints);

// Starts from the pay without VIP and then replaces what VIP changes. Gems and gas are the same
// either way.
BattlePay BattlePay::Of(const EndGameReward& r, const LootAmounts& loot, bool withVip) {
  BattlePay pay{.coinLoot = loot.soft,
                .coinLeague = r.softCurrency,
                .coins = r.baseSoftReward + r.baseSoftRewardAddition,
                .localPoints = r.localTP + r.techPointsRewardAddition,
                .globalPoints = r.globalTP + r.globalTechPointsRewardAddition,
                .gems = r.hardCurrency + loot.hard,
                .gas = loot.gas};
  if (!withVip) return pay;
  // With a VIP total of 150 and loot of 60, the league's part is 90. If the loot exceeds the
  // total, that part is held at 0.
  pay.coinLoot = loot.softPremium;
  // The bonus is rounded once for the whole, and the two parts must add up to it.
  pay.coinLeague = std::max(r.softCurrencyRewardTotalPremium - loot.softPremium, 0);
  // The base addition counts with and without VIP, and VIP has a further addition of its own. For
  // example, 150 + 5 + 10 makes 165.
  pay.coins =
      r.softCurrencyRewardTotalPremium + r.softRewardVipBonusAddition + r.baseSoftRewardAddition;
  pay.localPoints = r.localTPPremium + r.techPointsRewardPremiumAddition;
  pay.globalPoints = r.globalTPPremium + r.globalTechPointsRewardPremiumAddition;
  return pay;
}

void ResultsPayColumn::Wire(Wiring& w) { w.StartsHidden(_selection, _multiple); }

void ResultsPayColumn::Show(const BattlePay& pay) {
  using Utils::MinifyLong;
  _totalReward->SetText(MinifyLong(pay.coins));
  // These two parts leave out the additions that `coins` contains, so they need not sum to the
  // total above them.
  _battleLootPlusLeague->SetText(MinifyLong(pay.coinLoot) + " + " + MinifyLong(pay.coinLeague));
  _localPointsReward->SetText(MinifyLong(pay.localPoints));
  _globalPointsReward->SetText(MinifyLong(pay.globalPoints));
  _hardCurrencyReward->SetText(MinifyLong(pay.gems));
  _gasReward->SetText(MinifyLong(pay.gas));
}

// Call it after `Show`, which writes the same total. Neither method brings the coin pictures or
// the hidden sum back.
void ResultsPayColumn::ShowWarPoints(int points) {
  const Asset<Sprite> picture = "sprites/tokens/warPoints";
  _pile->SetSprite(picture);
  _coin->SetSprite(picture);
  _totalReward->SetText(Utils::MinifyLong(points));
  _sum->SetActive(false);
}

void ResultsPayColumn::ShowMultiplier(std::string text, bool own) {
  _multiple->SetActive(true);
  // The material is set in both cases, so that a grey one from an earlier call does not remain on
  // the player's own column.
  _multiple->SetMaterial(own ? Asset<Material>() : ui::Theme::Grey());
  _multipleText->SetText(std::move(text));
}

void ResultsPayColumn::SetDimmed(bool dimmed) { _content->SetAlpha(dimmed ? 0.5f : 1); }
void ResultsPayColumn::SetSelected(bool selected) { _selection->SetActive(selected); }
void ResultsPayColumn::SetTitle(std::string title) { _title->SetText(std::move(title)); }

void ResultsChest::Wire(Wiring& w) {
  w.StartsHidden(_chestWonCrateTextPanel, _chestThumb, _chestNotReceivedImage, _chestNoEmptySlot,
                 _openAnotherChestText, _becomePremiumText);
}

// Every part that depends on the outcome is switched either way, so a second call with another
// prize leaves nothing of the first outcome on show.
void ResultsChest::Show(const ChestPrize& prize, bool hasVip) {
  const bool won = prize.Succeeded();
  // If the prize names no chest, the pictures and the title stay as they were.
  if (const Def<ChestData>& chest = prize.Chest()) {
    _chestThumb->SetSprite(chest->Thumbnail());
    _chestNotReceivedImage->SetSprite(chest->Thumbnail());
    _chestTitle->SetText(chest->Title());
  }
  _chestNotReceivedImage->SetMaterial(ui::Theme::Grey());
  _chestWonCrateTextPanel->SetActive(won);
  _chestThumb->SetActive(won);
  _chestNoEmptySlot->SetActive(!won);
  _chestNotReceivedImage->SetActive(!won);
  // A chest that was missed comes with one hint: a VIP reads about opening another chest, anyone
  // else about VIP.
  _openAnotherChestText->SetActive(!won && hasVip);
  _becomePremiumText->SetActive(!won && !hasVip);
}

void ResultsGridRow::Show(std::string soft, std::string techPoints, std::string hard,
                          std::string gas) {
  // Moves the text out, which is fine because the parameters are the method's own copies. The
  // cells left out by a caller arrive empty and show "/" as well.
  const auto write = [](Text& cell, std::string& text) {
    cell.SetText(text.empty() ? "/" : std::move(text));
  };
  write(*_sc, soft);
  write(*_lp, techPoints);
  write(*_hc, hard);
  write(*_gs, gas);
}

void ResultsGridRow::SetColor(Color color) {
  for (const Ref<Text>& cell : {_sc, _lp, _hc, _gs}) cell->SetColor(color);
}

// The points are written as they come. `SetReward` passes the same figure for each tank, already
// with VIP's share if the player has it.
void ResultsTankPoints::Show(const TankItem& tank, int points, std::string vipBonus) {
  _picture->SetSprite(tank.GarageTumbnail());
  _name->SetText(tank.Title());
  _points->SetText("+" + Utils::MinifyLong(points));
  ui::ShowOrHide(*_vipBonus, std::move(vipBonus));
}
