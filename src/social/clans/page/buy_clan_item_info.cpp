#include "social/clans/page/buy_clan_item_info.h"

#include "data/clans/social_card_item_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "social/clans/facts/clan_log.h"
#include "ui/kit/labels.h"
#include "ui/texts/player_text.h"

REGISTER_COMPONENT(BuyClanItemInfo);
REGISTER_COMPONENT(BuyClanItemInfoContent);

void BuyClanItemInfo::Setup(const HandlerResponses::Clans::ClanLogNotice& notice) {
  const Def<SocialCardItemData> card = ClanCardOf(notice);
  const int buyers = ParseNumber<int>(notice.targetValue).value_or(0);
  ui::ShowOrHide(*_icon, card ? card->Thumbnail() : nullptr);
  _text->SetText(_textKey.GetLocalized(Utils::EscapeTags(notice.triggerName),
                                       card ? card->Title() : "",
                                       card ? ClanCardEffect(*card, buyers) : ""));
}

void BuyClanItemInfoContent::Setup(
    const std::vector<HandlerResponses::Clans::ClanLogNotice>& notices) {
  for (const Ref<BuyClanItemInfo>& item : _items) item->Object().Destroy();
  _items.clear();
  for (const auto& notice : notices) {
    _items.emplace_back(&Instantiate(_item, &Object()));
    _items.back()->SetActive(true);
    _items.back()->Setup(notice);
  }
}
