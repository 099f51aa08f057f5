/*
 * Declares the popup that announces a championship or a bounty war, and the window with the rules.
 * The tip popup needs Setup before Show, and one class serves both kinds: IsBountyWar selects the
 * save key, the gate, the discount and the target of the button. The rules window takes no
 * championship, but looks up the current one when it is enabled.
 */
#pragma once

#include "events/championship/championship_data.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// Announces a championship or a bounty war: its dates and its best prize.
class ChampionshipTipPopup final : public GameScreen::Window {
 public:
  // False without a championship as well, so an empty popup behaves like that of an ordinary
  // championship.
  bool IsBountyWar() const { return _championship && _championship->IsBountyWar(); }
  // Where the check box is stored, for each player.
  std::string SaveKey() const;

  // Only stores the championship. Nothing on screen changes until Show.
  void Setup(std::shared_ptr<ChampionshipData> championship) {
    _championship = std::move(championship);
  }
  void Show() override;
  void ClickToggle(bool isOn);
  void GoToChampionshipWindow();

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void SetPopup();
  void ShowDiscount();

  // Mirrors the check box; true means that the popup should stay away for the day.
  bool selectIsOn = false;
  std::shared_ptr<ChampionshipData> _championship;

  Ref<Text> _timeText;
  Ref<Toggle> _toggle;
  // Optional, because not each layout has a place for the main prize.
  Optional<Text> _jackpotText;
  Optional<Image> _commanderImg;
  Ref<SceneObject> _discountLabelPanel, _discountPanel;
  Ref<Text> _discountLabelText, _discountText;
  LocalizationKey _freeLabelKey = "championship.free", _freeKey = "championship.free.text";
  LocalizationKey _discountLabelKey = "championship.discount",
                  _discountKey = "championship.discount.text";
  FIELDS_AND(GameScreen::Window, _timeText, _toggle, _jackpotText, _commanderImg,
             _discountLabelPanel, _discountPanel, _discountLabelText, _discountText, _freeLabelKey,
             _freeKey, _discountLabelKey, _discountKey)
};

inline const ui::Key<ChampionshipTipPopup> BountyWarTipPopup{"BountyWarTipPopup"};

// The rules of the running championship.
class ChampionshipRulesWindow final : public GameScreen::Window {
 public:
  void Enqueue(std::function<void()> callback, float delay);
  void Dequeue();
  void OpenWindow();

 private:
  void OnEnabled() override;

  // OnEnabled fills the texts only if the layout has both.
  Optional<Text> _rulesText, _battleRoyaleRulesText;
  FIELDS_AND(GameScreen::Window, _rulesText, _battleRoyaleRulesText)
};
