/*
 * Declares the window for changing the player's nickname and flag. The chosen flag, the pending
 * warning and the mark that a pop-up has been shown are kept as plain members, while the controls
 * and texts are references named in the field list. Showing state goes through Refresh(), and
 * buying a rename and carrying one out are separate steps, BuyRename() and Rename().
 */
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/window.h"

class BuyModeUiController;
class InventoryItem;
namespace ui {
class PriceButton;
}

// The player's name and flag. A rename uses up a free one, or one is bought first.
class EditNameTutorialWindow final : public GameScreen::Window {
 public:
  void Show() override;

  void InputFieldChanged();
  void RandomName();
  void ShowFlagSelectionWindow();
  // Takes the type that FlagSelectWindow::FlagSelected raises, so a confirmed choice can be passed
  // on as it is.
  void SetFlag(Def<FlagData> flag);
  void PressedOk();
  void PressedBuyNicknameIap();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Refresh();
  void BuyRename();
  void Rename(const std::string& name);
  void ShowWarning(std::string text);
  void ShowAdvice(const LocalizationKey& advice);
  // What the profile would make of the input.
  std::string EnteredName() const;

  // This and the next two members are missing from the field list below, since they change while
  // the window runs.
  Def<FlagData> _flagData;
  bool _showedNicknameChangePopUp = false;
  std::string _warning;

  Ref<InputField> _inputField;
  Ref<Text> _messageWarning, _adviceText, _rankTitleText, _freeRenames;
  Ref<SceneObject> _adviceBalloon, _seal, _buyArea;
  Ref<Image> _flag, _rankImage;
  Ref<Button> _okButton, _flagButton, _randomButton;
  Ref<ui::PriceButton> _buyButton;
  Ref<BuyModeUiController> _buyModeUiController;
  std::string _nicknameChangeBuyable = "Nickname";
  std::vector<std::string> _randomList{"Badger", "Comet", "Falcon", "Gopher", "Hornet",
                                       "Lynx",   "Otter", "Raven",  "Tusker", "Viper"};
  // These are keys to be looked up for the current language, not texts to show.
  LocalizationKey _nameToShort = "rename.tooShort", _needToChangeName = "rename.choose",
                  _invalidName = "rename.refused", _adviceString = "rename.lastFree",
                  _freeKey = "rename.free", _buyKey = "rename.buy", _boughtKey = "rename.bought";
  FIELDS_AND(GameScreen::Window, _inputField, _messageWarning, _adviceText, _rankTitleText,
             _freeRenames, _adviceBalloon, _seal, _buyArea, _flag, _rankImage, _okButton,
             _flagButton, _randomButton, _buyButton, _buyModeUiController, _nicknameChangeBuyable,
             _randomList, _nameToShort, _needToChangeName, _invalidName, _adviceString, _freeKey,
             _buyKey, _boughtKey)
};
