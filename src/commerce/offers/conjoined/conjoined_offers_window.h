#pragma once

#include "commerce/offers/conjoined/christmas_box_item.h"
#include "ui/kit/progress_track.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class AttributesInfoWindow;
class BubblesItem;
class BubblesTankItem;
class BuyModeUiController;
class ModelPreview;

// The page of a conjoined offer: the boxes that are bought, the one that then opens for free, and
// how far the player is.
class ConjoinedOffersWindow : public GameScreen::Window {
 public:
  void Show() override;
  void Dismiss() override;
  void Refresh();

  // The offer has ended, or all its boxes have been received.
  Event<> ConjoinedOffersEndRefresh;

 protected:
  using Record = HandlerResponses::SpecialRemoteOffer;

  explicit ConjoinedOffersWindow(HandlerResponses::ConjoinedType type) : _type(type) {}

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  // `box` counts from 0; the free one comes last.
  virtual ChristmasBoxItem::Look LookOf(const Record& record, const RemoteOfferData& box, int index,
                                        bool isFree) const = 0;
  virtual void ShowDetails(const Record& record) = 0;
  virtual void OpemChristmasBoxRules() = 0;
  // The steps on the track, one for each of the boxes.
  virtual void SetUpSteps(int boxes) = 0;
  // `advances` is true while the player watches the progress grow.
  virtual void ShowSteps(float progress, bool advances) = 0;

  Ref<Text> _titleText, _describeText;
  Ref<ui::Meter> _progres;

 private:
  void OnFrame() override;
  void ShowProgress(float value, bool advances);
  int ReceivedBoxes() const;

  const HandlerResponses::ConjoinedType _type;
  float _progress = 0, _boxCount = 1;
  float _pause = 0;  // Seconds until the progress advances.

  Ref<ui::TimerChip> _timeText;
  std::vector<Ref<ChristmasBoxItem>> _payChristmasBoxItems;
  Ref<ChristmasBoxItem> _freeChristmasBoxItem;
  Ref<BuyModeUiController> _buyModeUiController;
  Ref<Button> _rulesButton;
  FIELDS_AND(GameScreen::Window, _titleText, _describeText, _progres, _timeText,
             _payChristmasBoxItems, _freeChristmasBoxItem, _buyModeUiController, _rulesButton)
};

// The seasonal boxes, in the event's theme.
class ConjoinedOffersChristmasBoxWindow final : public ConjoinedOffersWindow {
 public:
  ConjoinedOffersChristmasBoxWindow()
      : ConjoinedOffersWindow(HandlerResponses::ConjoinedType::Activity) {}

 private:
  ChristmasBoxItem::Look LookOf(const Record& record, const RemoteOfferData& box, int index,
                                bool isFree) const override;
  void ShowDetails(const Record& record) override;
  void OpemChristmasBoxRules() override;
  void Defaults() override;
  void SetUpSteps(int boxes) override;
  void ShowSteps(float progress, bool advances) override;
  // Gives the track the look of the event's theme.
  void DressTrack(const ConjoinedOfferBoxTankUIData& theme);

  std::vector<Ref<BubblesItem>> _bubbleGroup;
  Ref<Text> _sumValueText;
  Ref<Image> _backgroundSprite, _progressArrow;
  LocalizationKey _sumValueKey = "conjoined.worth";
  FIELDS_AND(ConjoinedOffersWindow, _bubbleGroup, _sumValueText, _backgroundSprite, _progressArrow,
             _sumValueKey)
};

// The boxes that lead to a tank.
class ConjoinedOffersTankWindow final : public ConjoinedOffersWindow {
 public:
  ConjoinedOffersTankWindow() : ConjoinedOffersWindow(HandlerResponses::ConjoinedType::Common) {}

  void Show() override;
  void Dismiss() override;
  // Opens the page of the tank's upgrades, or the tank's preview for a player who lacks it.
  void JumpToTargetTankScreen();
  // Call it when a box has been paid. After a purchase in gems or coins, the window closes by
  // itself once the player has seen what was in the box.
  void BoxPaid(Currency currency);

 private:
  Routine CloseAfterReward();
  void Wire(Wiring& w) override;
  ChristmasBoxItem::Look LookOf(const Record& record, const RemoteOfferData& box, int index,
                                bool isFree) const override;
  void ShowDetails(const Record& record) override;
  void OpemChristmasBoxRules() override;
  void Defaults() override;
  void SetUpSteps(int boxes) override;
  void ShowSteps(float progress, bool advances) override;

  Def<TankData> _currentRewardTank;

  std::vector<Ref<BubblesTankItem>> _bubbleGroup;
  Ref<Text> _tankName, _tierText, _powerText;
  Ref<AttributesInfoWindow> _attributesWindow;
  Ref<ModelPreview> _preview;
  Ref<Button> _lookButton;
  FIELDS_AND(ConjoinedOffersWindow, _bubbleGroup, _tankName, _tierText, _powerText,
             _attributesWindow, _preview, _lookButton)
};

namespace Screens {
inline const ui::ScreenKey ConjoinedBoxes{"ConjoinedBoxes",
                                          ui::Windows<ConjoinedOffersChristmasBoxWindow>(),
                                          {.title = "conjoined.title"}};
inline const ui::ScreenKey ConjoinedTank{
    "ConjoinedTank", ui::Windows<ConjoinedOffersTankWindow>(), {.title = "conjoined.title"}};
}  // namespace Screens
