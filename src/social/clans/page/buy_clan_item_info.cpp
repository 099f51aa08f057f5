/*
 * Turns clan log notices about bought cards into lines of text with a picture, one widget per
 * notice. The content widget hands each notice to its own line and keeps surplus lines for later
 * use.
 */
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
  // The card can be null, so the picture and both card texts have a fallback; the buyer's name is
  // escaped because the text may contain markup.
  const Def<SocialCardItemData> card = ClanCardOf(notice);
  const int buyers = ParseNumber<int>(notice.targetValue).value_or(0);
  ui::ShowOrHide(*_icon, card ? card->Thumbnail() : nullptr);
  _text->SetText(_textKey.GetLocalized(Utils::EscapeTags(notice.triggerName),
                                       card ? card->Title() : "",
                                       card ? ClanCardEffect(*card, buyers) : ""));
}

void BuyClanItemInfoContent::Setup(
    const std::vector<HandlerResponses::Clans::ClanLogNotice>& notices) {
  while (_items.size() < notices.size()) _items.emplace_back(&Instantiate(_item, &Object()));
  for (size_t i = 0; i < _items.size(); ++i) {
    _items[i]->SetActive(i < notices.size());
    if (i < notices.size()) _items[i]->Setup(notices[i]);
  }
}
