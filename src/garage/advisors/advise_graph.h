#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "garage/advisors/advise_window.h"

struct AdviseWrapper {
  AdviseType Type = AdviseType::None;
  Advice Suggestion;
};

// A question about what the player could improve. Its children are only asked if it finds nothing.
class AdviseGraphNode {
 public:
  // All three are optional. `prune` skips the node and everything below it, and a node without
  // `suggest` only gates its children. `notify` runs after a suggestion from here or below.
  struct Rules {
    std::function<bool()> prune;
    std::function<Advice()> suggest;
    std::function<void()> notify;
  };

  AdviseGraphNode(AdviseGraphNode* parent, AdviseType type, Rules rules)
      : Type(type), Parent(parent), _rules(std::move(rules)) {}

  AdviseGraphNode& Add(AdviseType type, Rules rules);
  bool Prune() const { return _rules.prune && _rules.prune(); }
  bool GetSuggestion(AdviseWrapper& wrapper) const;
  void NotifySuggetion() const;
  std::string ToString() const;

  const AdviseType Type;
  AdviseGraphNode* const Parent;
  std::vector<std::unique_ptr<AdviseGraphNode>> Edges;

 private:
  Rules _rules;
};

class AdviseGraph {
 public:
  // If `prune` returns true, the whole graph is skipped.
  explicit AdviseGraph(std::function<bool()> prune)
      : Root(nullptr, AdviseType::None, {.prune = std::move(prune)}) {}

  // Searches depth first, and returns the first suggestion.
  bool Advise(AdviseWrapper& wrapper) const;
  std::string ToString() const;

  AdviseGraphNode Root;
};
