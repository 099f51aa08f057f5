// Customs outside the decorate page.
#pragma once

#include "garage/customs/customs_kind.h"
#include "metagame/records/user/inventory_item.h"
#include "ui/kit/reward_tile.h"
#include "ui/window.h"

class TankCustomsItem;

// The pattern or the decal that the tank in use wears, with the time that is left. It is empty when
// there is none, or once that has run out.
class CustomizationCard final : public ui::Widget {
 public:
  // With `showSigns`, signs compare the card with a new custom that is shown beside it.
  void Setup(std::shared_ptr<TankCustomsItem> data, bool showSigns);
  void EnableSigns(bool enable);
  void ShowSigns() { EnableSigns(true); }
  void HideSigns() { EnableSigns(false); }
  void Show() { SetShown(true); }
  void Hide() { SetShown(false); }
  void SetSelected(bool selected) { _selected->SetActive(selected); }
  // Each of these opens the picker for its kind.
  void OpenPatterns();
  void OpenDecals();

 private:
  void Wire(Wiring& w) override;
  void SetupVisual();
  void SetShown(bool shown);

  std::shared_ptr<TankCustomsItem> _customizationData;
  bool _shouldShowInternals = true;

  Ref<SceneObject> _emptyPanel, _customizationPanel, _signEmpty, _signFull, _selected;
  Ref<Image> _image;
  Ref<Text> _timeText;
  FIELDS(_emptyPanel, _customizationPanel, _signEmpty, _signFull, _selected, _image, _timeText)
};

// The two cards of the tank in use.
class CustomsPanel final : public ui::Widget {
 public:
  void UpdateCustomsInfo();
  void SetSelected(bool pattern, bool decal);

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;

  Ref<CustomizationCard> _patternCard, _decalCard;
  FIELDS(_patternCard, _decalCard)
};

// Tells why the tank in use can't have a pattern, decal or trail of the inventory. It closes by
// itself when the item leaves the inventory.
class WrongTierCustomItemPopup final : public GameScreen::Window {
 public:
  void Setup(const HandlerResponses::UserInventoryItem& item);
  void SetHighlight(bool highlight) { _highlight->SetActive(highlight); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void CheckExpiration(const HandlerResponses::UserInventoryItem& expired);

  HandlerResponses::UserInventoryItem _inventoryItem;

  Ref<ui::RewardTile> _customsCard;
  Ref<Text> _titleText, _tierText, _durationText, _descriptionText, _expiresInText;
  Ref<SceneObject> _highlight;
  FIELDS_AND(GameScreen::Window, _customsCard, _titleText, _tierText, _durationText,
             _descriptionText, _expiresInText, _highlight)
};
