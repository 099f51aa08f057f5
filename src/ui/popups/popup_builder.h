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
  // The close button does what OK does.
  PopUpBuilder& WithOk(PopUpLabel title, PopUpLabel content, PopUpAction okAction = {});
  // In these two it only closes. An empty text gives "OK" in the first, "Cancel" in the second.
  PopUpBuilder& WithOk(PopUpLabel title, PopUpLabel content, std::string buttonText,
                       PopUpAction okAction = {});
  PopUpBuilder& WithGreenBtn(PopUpLabel title, PopUpLabel content, std::string cancelButtonText,
                             PopUpAction noAction = {});
  // In the rest it does what Cancel or No does.
  PopUpBuilder& WithConfirmation(PopUpLabel title, PopUpLabel content,
                                 const PopUpButtonData& okButton, PopUpAction cancelAction = {});
  PopUpBuilder& WithConfirmation(PopUpLabel title, PopUpLabel content, PopUpAction okAction,
                                 PopUpAction cancelAction = {});
  PopUpBuilder& WithYesNo(PopUpLabel title, PopUpLabel content, PopUpAction yesAction,
                          PopUpAction noAction = {});
  PopUpBuilder& WithNoYes(PopUpLabel title, PopUpLabel content, PopUpAction yesAction,
                          PopUpAction noAction = {});

  // After one of those: for a yes that gives something up. It turns red, and no button is green.
  PopUpBuilder& Destructive();

  PopUpBuilder& WithTitle(PopUpLabel label);
  PopUpBuilder& WithContent(PopUpLabel label);
  // None hides it.
  PopUpBuilder& WithCloseButton(const std::optional<PopUpButtonData>& closeButton);
  // Those beyond the template's slots are left out.
  PopUpBuilder& WithButtons(const std::vector<PopUpButtonData>& buttons);
  PopUpBuilder& WithToggle(const PopUpShowToggleData& toggleData);
  // A tap beside the popup closes it, until one of these says otherwise.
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
