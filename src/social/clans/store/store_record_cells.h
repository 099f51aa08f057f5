// What members have bought in the clan's store.
#pragma once

#include "social/clans/facts/pack_boxes.h"

// A gift box, as a line of the store's record.
class SocialStoreRecordItemCell final : public ui::Cell {
 public:
  using ClanPackBox = HandlerResponses::Clans::ClanPackBox;

  // Raised by ReceiveItem only if the contribution check passes. The listener can read the box
  // from Pack().
  Event<SocialStoreRecordItemCell&> ReceiveItemAction;

  void Setup(const ClanPackBox& box);
  const ClanPackBox& Pack() const { return _pack; }
  // Locks or frees the button but doesn't show or hide it; that follows from the box's status in
  // Setup.
  void SetProcessing(bool processing);
  void ReceiveItem();

 private:
  void Wire(Wiring& w) override;

  // A copy, so the cell can still answer a press when the list it was filled from has changed.
  ClanPackBox _pack;

  Ref<Text> _buyTime, _description, _curText;
  Ref<Image> _icon;
  Ref<Button> _receiveBtn;
  Ref<SceneObject> _buyer;
  Ref<Text> _statusText;
  // Both texts take the buyer's name and the chest's title, in that order.
  LocalizationKey _commonKey = "clanStore.boxFrom", _assistanceKey = "clanStore.boxFromGame";
  FIELDS_AND(ListCell, _buyTime, _description, _curText, _icon, _receiveBtn, _buyer, _statusText,
             _commonKey, _assistanceKey)
};

// A card that somebody has bought.
class SocialStoreRecordCardItemCell final : public ui::Cell {
 public:
  // Keeps nothing of the notice: the line has no button, so it is only drawn.
  void Setup(const HandlerResponses::Clans::ClanLogNotice& notice);

 private:
  Ref<Text> _description, _attributeText, _timeText, _curText;
  Ref<Image> _icon;
  LocalizationKey _descriptionKey = "clanStore.cardFrom", _buyersKey = "clanStore.buyers";
  FIELDS_AND(ListCell, _description, _attributeText, _timeText, _curText, _icon, _descriptionKey,
             _buyersKey)
};
