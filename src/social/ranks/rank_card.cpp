/*
 * Draws one rank of the list: its rewards, the tanks it unlocks and its place relative to the
 * player's own rank. SetUp stores the rank and then fills the parts in turn, all of them reading
 * the stored rank. UpdateCardType compares positions on the ladder and passes the result to
 * SetRankCardType, which sets progress, locks and colours. A card can be set up again for another
 * rank, so each step also switches off what the new rank does not need. The reward panel is opened
 * separately, after SetUp.
 */
#include "social/ranks/rank_card.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/utils/scene_objects.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/rank_ladder.h"
#include "social/ranks/rank_rows.h"
#include "ui/kit/rarity.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RankCard);

void RankCard::Wire(Wiring& w) {
  w.Control("Open", [this] { Tapped.Raise(*this); });
  w.StartsHidden(_rewardGo, _MilitaryRankTutorialStepThrid, _MilitaryRankTutorialStepFourth);
}

void RankCard::SetUp(const Def<RankData>& rank) {
  if (!rank) return;
  _rank = rank;
  UpdateRewardsElements();
  UpdateTanksTierUnlocking();
  UpdateCardType();
}

void RankCard::UpdateRewardsElements() {
  const auto show = [](RankReward& row, const Asset<Sprite>& icon, int amount,
                       const LocalizationKey& name) {
    row.SetActive(amount >= 1);
    row.Setup(icon, Utils::MinifyLong(amount) + " " + name.GetLocalized());
  };
  show(*coinsReward, coinsSprite, _rank->SoftCurrencyReward(), coinsText);
  show(*diamondReward, diamondsSprite, _rank->HardCurrencyReward(), diamondsText);
  fullFuelReward->SetActive(_rank->FullFuel());
  fullFuelReward->Setup(fullFuelSprite, fullFuelText.GetLocalized());
  ShowRankUnlockedTank();
}

// Rows are reused between calls and created only when they run out. A card that showed three tanks
// and now needs one keeps the other two hidden.
void RankCard::ShowRankUnlockedTank() {
  size_t used = 0;
  for (const Def<TankData>& tank : _rank->UnlockedTanks()) {
    // Tanks with a special acquisition get no row, though they still count for the tier tip, which
    // reads the unfiltered list.
    if (tank->SpecialAcquisitionTank()) continue;
    if (used == _tankRows.size())
      _tankRows.push_back(&Utils::InstantiateListItem(*_tankRow, *_itemParent));
    _tankRows[used++]->SetUp(*tank->CreateItem());
  }
  for (size_t i = 0; i < _tankRows.size(); ++i) _tankRows[i]->SetActive(i < used);
}

void RankCard::UpdateTanksTierUnlocking() {
  const std::vector<Def<TankData>> tanks = _rank->UnlockedTanks();
  unlockTankTipGo->SetActive(!tanks.empty());
  // The first tank's tier stands for all the tanks of the rank.
  SetUnlocksTier(tanks.empty() ? 0 : tanks.front()->Tier());
}

void RankCard::SetUnlocksTier(int tier) {
  _unlocksTierTanks = tier;
  // At tier 0 the old text stays, which does not show because UpdateTanksTierUnlocking has hidden
  // the tip.
  if (tier > 0) unlocksTierText->SetText(_unlocksTierKey.GetLocalized(CovertToRoman(tier)));
}

std::string RankCard::CovertToRoman(int tier) {
  constexpr const char* kNumerals[] = {"I",   "II",   "III", "IV", "V", "VI",
                                       "VII", "VIII", "IX",  "X",  "XI"};
  // The range is tested before the table is read: tier 4 reads entry 3 and gives IV, while 12
  // gives 12 in digits.
  return tier >= 1 && tier <= std::ssize(kNumerals) ? kNumerals[tier - 1] : std::to_string(tier);
}

void RankCard::UpdateCardType() {
  const Def<RankData> own = App::UserProfile().Rank();
  // Without a rank of the player's own there is nothing to compare, so the type, title and texts
  // stay as they were.
  if (!own) return;
  const int ownIndex = App::Ranks().IndexOf(own), index = App::Ranks().IndexOf(_rank);
  // The player's rank may be a stage, so it is first traced back to its major rank. With major
  // ranks at 0, 4, 8 and 12 and the player at 5, card 0 is passed, 4 is current, 8 is next and 12
  // lies beyond.
  const int ownMajor = RankLadder::GetLastMajorRankIndex(ownIndex);
  bigIcon->SetSprite(_rank->Sprite());
  centeredRankTitle->SetText(_rank->TitleWithoutGrade());
  centeredTitle->SetText(_stageKey.GetLocalized(own->Grade(), RankLadder::GetCurrentStageLevel()));
  using enum CardType;
  SetRankCardType(index < ownMajor                                       ? UnlocksTier
                  : index == ownMajor                                    ? CurrentRank
                  : index == RankLadder::GetNextMajorRankIndex(ownIndex) ? NextRank
                                                                         : DoesntUnlockTier);
  const std::string needed =
      Utils::MinifyLong(_rank->ScoreNeeded()) + " " + _unlockKey.GetLocalized();
  _lockedExpTip->SetText(needed);
  _upgradeExpTipText->SetText(needed);
  // This has to follow SetRankCardType, which shows _lockedExpTip on cards of later ranks and
  // would undo the hiding below.
  _upgradeTipContentGo->SetActive(RankLadder::IsSoonUp());
  if (RankLadder::IsSoonUp()) _lockedExpTip->SetActive(false);  // The tip says the same.
}

void RankCard::SetRankCardType(CardType type) {
  const User::LocalProfile& player = App::UserProfile();
  const bool current = type == CardType::CurrentRank, passed = type == CardType::UnlocksTier;
  _type = type;
  // The fill and the score text describe the player, not this card's rank. The slider is therefore
  // shown on the current card alone.
  _rankSlider->SetFillAmount(static_cast<float>(RankLadder::ProgressFraction()));
  _rankSliderGo->SetActive(current);
  centeredTitle->SetActive(current);
  _lockedExpTip->SetActive(!current && !passed);
  _rankLockedMaskGo->SetActive(type == CardType::DoesntUnlockTier);
  // At the top of the ladder there is no next rank, and a localized word takes the place of the
  // needed score.
  const Def<RankData> next = player.NextRank();
  progress->SetText(
      Utils::MinifyLong(player.Stats().Score) + "/" +
      (next ? Utils::MinifyLong(next->ScoreNeeded()) : _maxLocalizationKey.GetLocalized()));
  using enum RankCardColorThemes;
  // The next rank and those beyond it share one theme; the locked mask set above tells them apart.
  SetColorTheme(current ? Green : passed ? Gold : DarkGreen);
}

void RankCard::SetColorTheme(RankCardColorThemes theme) {
  const bool current = theme == RankCardColorThemes::Green;
  const bool passed = theme == RankCardColorThemes::Gold;
  _face->SetColor(ui::ColorOf(current  ? ui::Rarity::Uncommon
                              : passed ? ui::Rarity::Legendary
                                       : ui::Rarity::Rare));
  // The black veil is absent on the current card, strongest at 0.5 on passed ones and 0.3 on those
  // still ahead.
  _rankCardMask->SetColor(Color(0, 0, 0, current ? 0 : passed ? 0.5f : 0.3f));
  _currentBgGo->SetActive(current);
  _unlockedText->SetActive(passed);
  _notUnlockedGo->SetActive(!current && !passed);
  _lockedIcon->SetActive(!current && !passed);
}

bool RankCard::ActiveRewardPanel() const { return _rewardGo->ActiveSelf(); }

void RankCard::SetActiveRewardPanel(bool open) {
  // Only visible rows count, since spare rows from an earlier rank remain in the list. SetUp must
  // therefore have filled the rows first. The plain background shows whenever the tank part does
  // not, also while the panel is closed.
  const bool tanks = open && std::ranges::any_of(_tankRows, &RankTankItem::ActiveSelf);
  _rewardGo->SetActive(open);
  _rewardTanksGo->SetActive(tanks);
  _bg->SetActive(!tanks);
}

void RankCard::SetUpRankTutorialStepThridObject(bool show) {
  _MilitaryRankTutorialStepThrid->SetActive(show);
}

void RankCard::SetUpRankTutorialStepFourthObject(bool show) {
  _MilitaryRankTutorialStepFourth->SetActive(show);
}
