// The cards that members have just bought, as news on the clan's front page.
#pragma once

#include "metagame/records/clans/clan.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// Who has bought which card, and what it does now.
class BuyClanItemInfo final : public ui::Widget {
 public:
  void Setup(const HandlerResponses::Clans::ClanLogNotice& notice);

 private:
  Ref<Image> _icon;
  Ref<Text> _text;
  LocalizationKey _textKey = "clans.cardBought";
  FIELDS(_icon, _text, _textKey)
};

class BuyClanItemInfoContent final : public ui::Widget {
 public:
  // Replaces the lines that were there.
  void Setup(const std::vector<HandlerResponses::Clans::ClanLogNotice>& notices);

 private:
  std::vector<Ref<BuyClanItemInfo>> _items;

  Template<BuyClanItemInfo> _item;
  FIELDS(_item)
};
