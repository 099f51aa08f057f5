#pragma once

#include <map>
#include <vector>

#include "garage/right_panel/right_bar_button.h"
#include "garage/right_panel/right_panel_popups.h"
#include "ui/window.h"

namespace engine {
class ParticleSystem;
}

// The scrolling column of offers and events on the right of the garage's home. It knows no feature:
// right_bar_button.h and right_panel_popups.h tell how one joins.
class GarageRightPanel final : public GameScreen::Window {
 public:
  // Raised when the panel is shown, unless a new tank is on display. Bind a step with `BindOnce`.
  Event<> ShowFristWindowAction;

  void Show() override;
  void Dismiss() override;
  void OnScreenHidden(GameScreen::UIScreen& screen);

  // Null while no feature has declared that row.
  RightBarButton* ButtonOf(RightBarRow row) const;
  // Refreshes every button, or one.
  void InitializeBar();
  void RefreshButton(RightBarRow row);
  // Takes a button that a feature has built itself. Null is ignored.
  void InsertRightBarButton(RightBarButton* button);
  // Puts the buttons in order, and shows those that may show. While the panel is active it places
  // one button in each frame.
  void RefreshButtons();

  // The hint at buttons that are out of view (scroll_hint.cpp).
  void UpdateEventHint();
  void StopShowEvent();
  // Switches off the particles of buttons that are out of view, and the others on again.
  void UpdateActivityEffectInView();

  // Each queues its popup if the gates allow it (popups.cpp).
  void ShowPlayerAnnouncementPopup();
  void ActiveChamionShipTip(bool show);
  void ActiveBountyWarTip(bool show);
  void ActiveIntegralTip(bool show);
  void ActiveSocialStoreTip();
  // The key of the setting that counts today's announcements.
  static std::string ShowPlayerAnnouncementPopupStr();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void OnServerSyncDone();
  void FollowVipTutorial();

  void AddRightBarButton(RightBarButton& button);
  void SortButtons();
  void RefreshButtonsTemp();
  Routine RefreshButtonsIE();
  void IgnoreTapsForAMoment();

  // How far the middle of a button lies above the upper edge of the view; it is negative below it.
  float HeightAboveView(const RightBarButton& button) const;
  bool CheckTop(const RightBarButton& button) const;
  bool CheckBottom(const RightBarButton& button) const;
  bool PointAtFirst(bool (RightBarButton::*condition)(), const LocalizationKey& text);
  void SetHintAnim(bool isTop, const LocalizationKey& text);
  void Test();

  std::multimap<RightBarRow, Ref<RightBarButton>> _rows;
  std::vector<Ref<RightBarButton>> _buttons;
  std::map<int, std::vector<Ref<ParticleSystem>>> _allHideEffect;  // By the button's instance id.
  RoutineHandle _ordering;
  float _waitTime = 0;

  Ref<ScrollView> _scrollRect;
  Ref<RectTransform> _buttonsContent;
  Ref<SceneObject> _topAnim, _bottomAnim;
  Ref<Text> _topTip, _bottomTip;
  LocalizationKey _newEventKey = "rightPanel.news", _rewardEventKey = "rightPanel.reward";
  float _showTime = 8;  // The seconds between two looks for a hint.
  FIELDS_AND(GameScreen::Window, _scrollRect, _buttonsContent, _topAnim, _bottomAnim, _topTip,
             _bottomTip, _newEventKey, _rewardEventKey, _showTime)
};
