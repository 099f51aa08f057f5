// What the tutorial lays over the menus: the masks that take the player's taps, and the hands and
// frames that point at a control. It draws them over every popup, and lifts single objects above
// its masks so that they can still be tapped.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "tutorial/guidance/guide_tip.h"
#include "ui/kit/pointers.h"

// A hand with a speech bubble, or a glowing frame, that follows its control. It hides with it.
class TutorialPointer final : public ui::Widget {
 public:
  void PointAt(SceneObject& target, std::string text, bool isFrame);
  void Hide();
  // Also false if the control was destroyed.
  bool IsShown() const;
  SceneObject* Target() const { return _target.Get(); }
  // Draws the eye to the hand.
  void Stir() const { _hand->Stir(); }

 private:
  void OnLateFrame() override;

  Ref<SceneObject> _target;
  bool _isFrame = false;

  Ref<ui::HandTip> _hand;
  Ref<RectTransform> _frame;
  FIELDS(_hand, _frame)
};

class TutorialOverlay final : public ui::Widget {
 public:
  // The sorting order of a mask's level 0. It lies over the popups of the menus.
  static constexpr int kOrder = 500;
  static constexpr int kMaskLevel = 60, kLiftedLevel = 61;

  enum class Mask {
    Screen,           // Blocks everything while a plain screen is on top,
    Window,           // and while a window is.
    VoluntaryScreen,  // The same two, but a tap on these may advance a flow.
    VoluntaryWindow,
    Top,       // Blocks too; only a flow can show it.
    Upgrades,  // Covers the upgrades once both lessons are done.
  };
  void SetMask(Mask mask, bool shown, int level = kMaskLevel);
  bool IsMaskShown(Mask mask) const;
  void SetMaskColor(Color color);
  Button& MaskButton(Mask mask) const;

  // Points at the tip's own control, or at the one that is given. Nothing is shown without one.
  void Show(GuideTip tip, SceneObject* at = nullptr);
  void Hide(GuideTip tip);
  bool IsShown(GuideTip tip) const { return TargetOf(tip) != nullptr; }
  // What the tip points at; null while it is not shown.
  SceneObject* TargetOf(GuideTip tip) const;
  // Replaces the text of the bubble of a tip that is shown.
  void SetText(GuideTip tip, std::string text);
  // Whether a tip that belongs to the home screen is shown there.
  bool IsHomeTipShown() const;
  // Hides the tips that go with a screen.
  void HideTips();

  // Lifts an object to this level, until `LowerAll`.
  void Lift(SceneObject& object, int level = kLiftedLevel);
  void LowerAll();
  // The last lifted object that can be seen, or null.
  SceneObject* LiftedObject() const;
  bool IsAnythingLifted() const { return LiftedObject() != nullptr; }

 private:
  struct Lifted {
    Ref<SceneObject> object;
    // What the object's own layer was like before; none if it had no layer.
    std::optional<std::pair<int, bool>> before;
  };

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void StirHands();
  SceneObject& Part(Mask mask) const;
  void PointAt(GuideTip tip, SceneObject& target);

  std::map<GuideTip, Ref<TutorialPointer>> _shown;
  std::vector<Lifted> _lifted;

  Ref<Image> _tutorialMaskPanel, _tutorialMaskScreenPanel;
  Ref<Button> _voluntaryTutorialMaskButton, _voluntaryTutorialScreenMaskButton;
  Ref<SceneObject> _tutorialMaskTopPanel, _TopMask;
  Ref<SceneObject> _pointerParent;
  Template<TutorialPointer> _pointer;
  FIELDS(_tutorialMaskPanel, _tutorialMaskScreenPanel, _voluntaryTutorialMaskButton,
         _voluntaryTutorialScreenMaskButton, _tutorialMaskTopPanel, _TopMask, _pointerParent,
         _pointer)
};
