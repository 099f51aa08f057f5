// The lines in which the research panels tell about a node and its skill.
#pragma once

#include "garage/tech_tree/tech_tree_utils.h"
#include "ui/widget.h"

class TechTreeContentCell : public ui::Widget {
 public:
  void Flash();

 protected:
  void Wire(Wiring& w) override;

 private:
  Ref<SceneObject> _flash;
  FIELDS(_flash)
};

// One line about what a skill does.
class TechTreeContentSkillCell final : public TechTreeContentCell {
 public:
  void SetUp(std::string description);

 private:
  Ref<Text> _description;
  FIELDS_AND(TechTreeContentCell, _description)
};

// How far the way to a node has been researched.
class TechTreeContentNodeCell final : public TechTreeContentCell {
 public:
  Event<> EventSelected;

  // `leaf` gives the title and the end of the way. With `isNode`, the bar shows `researchedDepth`.
  void SetUp(const TechTreeNode& node, const TechTreeNode& leaf, int researchedDepth, bool isNode);
  void OnSelect() { EventSelected.Raise(); }

 private:
  void Wire(Wiring& w) override;

  TechTreeUtils::NodeState _currentState{};

  Ref<Text> _title, _subtitle, _count, _total;
  Ref<Image> _thumbnail;
  Ref<Slider> _researchProgress, _researchedProgress;
  Ref<SceneObject> _locked, _unlocked;
  FIELDS_AND(TechTreeContentCell, _title, _subtitle, _count, _total, _thumbnail, _researchProgress,
             _researchedProgress, _locked, _unlocked)
};
