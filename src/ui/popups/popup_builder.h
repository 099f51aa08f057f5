#pragma once

#include "ui/popups/popup_data.h"
#include "ui/popups/popup_displayer.h"
#include "ui/widget.h"

class PopUpButton;
class PopUpCustomButton;
class PopUpToggle;

// Fills one message or question; `PopUp::Build()` makes it. Its object is also a window, which goes
// once it has closed. Every button closes the popup before it runs its action.
class PopUpBuilder final : public ui::Widget {
 public:
  // In this popup, the close button does the same as the OK button.
  PopUpBuilder& WithOk(PopUpLabel title, PopUpLabel content, PopUpAction okAction = {});
  // In the next two, the close button only closes. An empty button text stands for "OK" in the
  // first and "Cancel" in the second.
  PopUpBuilder& WithOk(PopUpLabel title, PopUpLabel content, std::string buttonText,
                       PopUpAction okAction = {});
  PopUpBuilder& WithGreenBtn(PopUpLabel title, PopUpLabel content, std::string cancelButtonText,
                             PopUpAction noAction = {});
  // In these four, the close button does the same as "Cancel" or "No".
  PopUpBuilder& WithConfirmation(PopUpLabel title, PopUpLabel content,
                                 const PopUpButtonData& okButton, PopUpAction cancelAction = {});
  PopUpBuilder& WithConfirmation(PopUpLabel title, PopUpLabel content, PopUpAction okAction,
                                 PopUpAction cancelAction = {});
  PopUpBuilder& WithYesNo(PopUpLabel title, PopUpLabel content, PopUpAction yesAction,
                          PopUpAction noAction = {});
  PopUpBuilder& WithNoYes(PopUpLabel title, PopUpLabel content, PopUpAction yesAction,
                          PopUpAction noAction = {});

  // Call it after one of the above if "Yes" gives something up for good. That button turns red, and
  // none is green.
  PopUpBuilder& Destructive();

  PopUpBuilder& WithTitle(PopUpLabel label);
  PopUpBuilder& WithContent(PopUpLabel label);
  // No value hides the close button.
  PopUpBuilder& WithCloseButton(const std::optional<PopUpButtonData>& closeButton);
  // The template has a fixed number of buttons. Further ones are left out.
  PopUpBuilder& WithButtons(const std::vector<PopUpButtonData>& buttons);
  PopUpBuilder& WithToggle(const PopUpShowToggleData& toggleData);
  // By default, a tap beside the popup closes it. These two change that.
  PopUpBuilder& WithAllowBackgroundClick(bool allow);
  PopUpBuilder& WithBackgroundClick(PopUpAction action = {});
  PopUpBuilder& WithDisplayer(IPopUpDisplayer& displayer);
  PopUpBuilder& WithLocalizationKeys(PopUpLocalizationKeys keys);

  void Show() { _displayer->ShowPopUp(Object()); }
  void Hide();
  void BackgroundClick();
  bool IsToggleOn() const;

 private:
  void Defaults() override { _buttons.resize(2); }
  void Wire(Wiring& w) override;
  void OnFrame() override;
  PopUpBuilder& WithAll(PopUpLabel title, PopUpLabel content, const PopUpButtonData& closeButton,
                        const std::vector<PopUpButtonData>& buttons);
  PopUpAction Closer() {
    return [this] { Hide(); };
  }

  std::optional<PopUpLabel> _titleLabel, _contentLabel;
  PopUpLocalizationKeys _localizationKeys;
  PopUpAction _backgroundClickAction = Closer();
  size_t _yesSlot = 1;
  bool _allowBackgroundClick = true;
  Ref<IPopUpDisplayer> _displayer;

  Ref<Text> _title, _content;
  Ref<PopUpButton> _closeButton;
  Ref<SceneObject> _buttonsPanel, _togglePanel;
  std::vector<Ref<PopUpCustomButton>> _buttons;
  Ref<PopUpToggle> _showTipToggle;
  FIELDS(_title, _content, _closeButton, _buttonsPanel, _togglePanel, _buttons, _showTipToggle)
};

using IPopUpBuilder = PopUpBuilder;
