#pragma once

#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "social/chat/chat_message_info.h"
#include "ui/widget.h"

// One text of a row, with its time.
class MessageBody final : public ui::Widget {
 public:
  void Show(std::string text, std::string time, Color timeColor);

 private:
  Ref<Text> _text, _time;
  FIELDS(_text, _time)
};

// The texts of a `MessageItem`, in the colours of who has sent them.
class MessageBoxFormatting final : public ui::Widget {
 public:
  static constexpr std::string_view MessageFromMeHeaderColor = "#7E7E7E",
                                    MessageFromMeBodyColor = "#636363",
                                    MessageFromMeTimeColor = "#dadada",
                                    MessageFromMePanelColor = "#9B9B9B";
  static constexpr std::string_view MessageFromOtherHeaderColor = "#343434",
                                    MessageFromOtherBodyColor = "#242727",
                                    MessageFromOtherTimeColor = "#5f5f5f",
                                    MessageFromOtherPanelColor = "#535A5D";
  static constexpr std::string_view MessageFromVIPHeaderColor = "#8E7F43",
                                    MessageFromVIPBodyColor = "#6E612C",
                                    MessageFromVIPTimeColor = "#f8e8a2",
                                    MessageFromVIPPanelColor = "#9e8c43";

  // How high a text of the row is.
  static float HeightOf(const ChatMessageInfo& message);
  // "09:05", or "3d" for a message that is older than yesterday's.
  static std::string TimeText(DateTime sent);

  bool ItsMyMessage = false;
  bool ItsVIPMessage = false;  // The sender is a VIP who does not hide it.

  // Takes the colours, and removes the texts.
  void Setup();
  void AddBody(const ChatMessageInfo& info);
  // The buttons that answer an application to the clan.
  void AddButton(bool interactable);
  void CleanMessageBox();

  Event<> Accepted, Declined;

 private:
  void Wire(ui::Wiring& w) override;

  std::vector<Ref<MessageBody>> _bodyList;
  Color _timeColor;

  Ref<Image> _headerImage, _msgPanel;
  Ref<SceneObject> _bodyParent, _joinButton;
  Ref<Button> _yesButton, _noButton;
  Template<MessageBody> _body;
  FIELDS(_headerImage, _msgPanel, _bodyParent, _joinButton, _yesButton, _noButton, _body)
};
