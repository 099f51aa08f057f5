/*
 * Writes the tower's records as readable text and decides whether the feature is on. The larger
 * texts are built from the smaller: that of a play response contains its climb, which in turn
 * contains its rewards. FeatureEnabled joins the switch in the data with the configuration of the
 * A/B test, and the text of the metadata shows this joined result.
 */
#include "metagame/records/events/tower_of_fortune.h"

#include "engine/fields/mapping.h"
#include "platform/ab_tests/ab_tests.h"

namespace HandlerResponses {

namespace {

// Lets lists and maps of records stand in a format string as JSON, written through the field
// mapping of their types.
std::string Text(const auto& value) { return WriteJson(value).ToString(); }

}  // namespace

std::string TowerOfFortuneRewards::ToString() const {
  return fmt::format(
      "[TowerOfFortuneRewards: hardCurrency={}, softCurrency={}, techTreePoints={}, pattern={}, "
      "decal={}, unlimitedEnergy={}, powerUp={}, ammo={}]",
      hardCurrency, softCurrency, techTreePoints, Text(pattern), Text(decal), Text(unlimitedEnergy),
      Text(powerUp), Text(ammo));
}

std::string TowerOfFortune::ToString() const {
  return fmt::format(
      "[TowerOfFortune: id={}, state={}, gaveUp={}, floor={}, continuesUsed={}, entryCost={}, "
      "continueCost={}, rewards={}]",
      id, state, gaveUp, floor, continuesUsed, entryCost, continueCost, rewards.ToString());
}

// A missing id or quantity leaves its place empty, which keeps it apart from a quantity of 0. The
// duration does not appear.
std::string TowerOfFortuneCardSerialized::ToString() const {
  return fmt::format("[TowerOfFortuneCard: type={}, id={}, quantity={}]", type,
                     id ? id->ToString() : "", quantity ? std::to_string(*quantity) : "");
}

std::string TowerOfFortunePlayResponse::ToString() const {
  std::string cards;
  // Comparing addresses finds the first card, which gets no semicolon: types a, b and a give
  // "a;b;a". The loop must take the cards by reference, since a copy would have another address.
  for (const auto& card : drawnCards) cards += (&card == drawnCards.data() ? "" : ";") + card.type;
  // Of the three braces on either side of drawnCards, the outer two print a literal brace and the
  // inner one marks the place of the list.
  return fmt::format(
      "[TowerOfFortunePlayResponse: towerOfFortune={}, drawnCards={{{}}}, chosenCardIndex={}]",
      towerOfFortune.ToString(), cards, chosenCardIndex);
}

bool TowerOfFortuneMetadata::FeatureEnabled() const {
  using namespace ABTestManager;
  // The switch comes first, so the test's configuration is not fetched while the switch is off.
  return featureEnabled && GetConfig<TowerOfFortuneConfig>(Test::TowerOfFortune).Enabled;
}

// Prints the result of FeatureEnabled(), not the raw field, so featureEnabled=false can also mean
// that the A/B test is off.
std::string TowerOfFortuneMetadata::ToString() const {
  return fmt::format(
      "[TowerOfFortuneMetadata: featureEnabled={}, isThereSomeTofActive={}, entryCost={}, "
      "canWatchAdForContinue={}, numOfFloors={}, luckyFloorsMultiplier={}, "
      "superLuckyFloorsMultiplier={}, assetsData={}]",
      FeatureEnabled(), isThereSomeTofActive, entryCost, canWatchAdForContinue, numOfFloors,
      luckyFloorsMultiplier, superLuckyFloorsMultiplier, assetsData ? assetsData->ToString() : "");
}

}  // namespace HandlerResponses
