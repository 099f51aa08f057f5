/*
 * Estimates the height of a chat bubble, picks its colours and fills it with one body for each
 * message. ItsMyMessage and ItsVIPMessage must be set before Setup, because Setup reads them. It
 * also removes the old bodies, hides the answer buttons and fixes the time colour that each later
 * AddBody uses. AddBody and AddButton therefore come after it.
 */
#include "social/chat/window/message_box_formatting.h"

#include <cmath>

#include "app/clock.h"
#include "core/text/time_texts.h"
#include "engine/canvas/text/unicode.h"
#include "engine/world/instantiate.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MessageBody);
REGISTER_COMPONENT(MessageBoxFormatting);

namespace {

// For a font size of 18 units. The width of a line is measured in narrow characters.
constexpr float kUnitsInLine = 72, kLineHeight = 24, kBodyPadding = 8;

// Far Eastern characters are about twice as wide as others.
float WidthOf(char32_t c) { return c >= 0x1100 ? 2 : 1; }

Color Named(std::string_view html) { return Color::Parse(html).value_or(Color::White()); }

// The greys of the messages take on the steel blue of the windows.
constexpr Color kSteelLight{0.72f, 0.92f, 1.2f};

}  // namespace

void MessageBody::Show(std::string text, std::string time, Color timeColor) {
  // Players write this text, so tags in it are shown as typed.
  _text->SetRichText(false);
  _text->SetText(std::move(text));
  _time->SetText(std::move(time));
  _time->SetColor(timeColor);
}

void MessageBoxFormatting::Wire(ui::Wiring& w) {
  w.Click(_yesButton, [this] { Accepted.Raise(); });
  w.Click(_noButton, [this] { Declined.Raise(); });
  w.StartsHidden(_joinButton);
}

// An estimate from character widths, without laying the text out. 100 Latin letters are 100 units,
// which makes 2 lines and a height of 2 * 24 + 8 = 56. Empty text still counts as one line, 32.
float MessageBoxFormatting::HeightOf(const ChatMessageInfo& message) {
  float units = 0;
  for (const char32_t c : DecodeUtf8(message.message)) units += WidthOf(c);
  return std::max(1.0f, std::ceil(units / kUnitsInLine)) * kLineHeight + kBodyPadding;
}

std::string MessageBoxFormatting::TimeText(DateTime sent) {
  const DateTime local = sent.ToLocal();
  // Counted back from today's local midnight, so a message of today has a negative age and
  // yesterday's has at most 1. Both show the clock time. A message from 09:05 the day before
  // yesterday is 1.62 days old, which is cut to 1.
  const TimeSpan age = App::ServerTime().ToLocal().Date() - local;
  return age.TotalDays() > 1
             ? Utils::FormatTimeSpanCountDown(TimeSpan::FromDays(static_cast<int>(age.TotalDays())))
             : local.Format("HH:mm");
}

void MessageBoxFormatting::Setup() {
  CleanMessageBox();
  // VIP colours win over the player's own.
  const auto choose = [&](std::string_view own, std::string_view other, std::string_view vip) {
    return Named(ItsVIPMessage ? vip : ItsMyMessage ? own : other);
  };
  const Color light = ItsVIPMessage ? Color::White() : kSteelLight;
  _headerImage->SetColor(light * choose(MessageFromMeHeaderColor, MessageFromOtherHeaderColor,
                                        MessageFromVIPHeaderColor));
  _msgPanel->SetColor(
      light * choose(MessageFromMeBodyColor, MessageFromOtherPanelColor, MessageFromVIPBodyColor));
  // On our dark bubbles the time of other players' messages needs the brighter tone.
  _timeColor = choose(MessageFromMeTimeColor, MessageFromMeTimeColor, MessageFromVIPTimeColor);
}

void MessageBoxFormatting::AddBody(const ChatMessageInfo& info) {
  MessageBody& body = Instantiate(_body, _bodyParent.Get());
  body.SetActive(true);
  body.Show(info.message, TimeText(info.timestamp), _timeColor);
  _bodyList.emplace_back(&body);
}

void MessageBoxFormatting::AddButton(bool interactable) {
  _yesButton->SetInteractable(interactable);
  _noButton->SetInteractable(interactable);
  _joinButton->SetActive(true);
}

void MessageBoxFormatting::CleanMessageBox() {
  // The list is emptied first, so it never refers to destroyed bodies.
  for (const Ref<MessageBody>& body : std::exchange(_bodyList, {}))
    if (body) body->Object().DestroyNow();
  _joinButton->SetActive(false);
}
