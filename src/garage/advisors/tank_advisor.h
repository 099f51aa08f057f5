#pragma once

#include <vector>

#include "app/managers.h"
#include "garage/advisors/advise_counter.h"
#include "garage/advisors/advise_graph.h"

class CurrencyFactoryData;
class TankCustomsItem;
class TankItem;

// Knows which one improvement would help the player most before the next battle. What can be
// claimed comes first, then what money would bring after enough refusals, then what the player can
// pay already.
class TankAdvisor final : public Component {
 public:
  // The power and tier of the first tank that unlocks at a rank.
  struct ExpectedPowerWrapper {
    std::string ToString() const;

    Def<RankData> Rank;
    int ExpectedPower = 0, ExpectedTier = 0;
  };

  TankAdvisor();

  // False, with an empty wrapper, if there is nothing to suggest.
  bool AdviseBeforeBattle(AdviseWrapper& wrapper) { return _adviseGraph.Advise(wrapper); }
  // A battle has ended.
  void InjectBattleStats();
  // The player's answers to a suggestion.
  void RecordAcceptAdvice() { _adviseCounter.RecordAdviceAcceptedInternal(); }
  void RecordRefuseAdvice() { _adviseCounter.RecordAdviceRefusedInternal(); }
  void ResetRefusalRecords() { _adviseCounter.ResetRefusalRecords(); }

  const std::vector<std::shared_ptr<TankItem>>& TankItemsList() const { return _tankItemsCache; }
  const AdviseCounter& Counter() const { return _adviseCounter; }
  const AdviseGraph& Graph() const { return _adviseGraph; }

 private:
  void OnCreated() override;
  void OnServerSync();
  void BuildGraph();

  ExpectedPowerWrapper ExpectedValues() const;
  // Whether the equipped tank is weaker than the rank leads to expect, by this many tiers.
  bool PowerlessAndTierless(bool (*test)(int tiersBelow)) const;
  Advice Tank(std::initializer_list<std::function<bool(const TankItem&)>> tests) const;
  Advice Custom(AdviseType type, const std::function<bool(const TankCustomsItem&)>& target) const;

  template <class Item>
  bool NeedCheapestIAP(const Item& item) const;

  std::vector<std::shared_ptr<TankItem>> _tankItemsCache;
  std::vector<std::shared_ptr<TankCustomsItem>> _patternItemsCache, _decalItemsCache;
  std::vector<ExpectedPowerWrapper> _expectedTankValues;
  Def<CurrencyFactoryData> _cheapestSoftPack, _cheapestHardPack;
  AdviseCounter _adviseCounter;
  AdviseGraph _adviseGraph;
};
