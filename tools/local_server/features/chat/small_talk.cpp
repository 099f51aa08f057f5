// The made-up players talk a little, so that a lone player is not alone in the chat.
#include "local_server/features/chat/broker.h"
#include "local_server/features/chat/chat.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/content_file.h"
#include "local_server/world/timers.h"

namespace LocalServer {
namespace {

struct SmallTalk {
  static constexpr char kFile[] = "small_talk.json";
  // By language: talks, each of which is a few sentences by different people.
  OrderedMap<std::string, std::vector<std::vector<std::string>>> talks;
  std::string worldLanguage;
  FIELDS(talks, worldLanguage)
};

constexpr Schedule kSentences{.every = TimeSpan::FromSeconds(40)};
constexpr int kSentencesOfTalk = 4, kEarlierSentences = 12;

// What is said in this edition, if anything: a talk has four turns, and may be shorter.
std::optional<ChatMessageObject> SentenceOf(Transaction& transaction, const std::string& room,
                                            const std::vector<std::vector<std::string>>& talks,
                                            const Period& edition) {
  const int64_t number = edition.number / kSentencesOfTalk;
  const Period talk{.number = number};
  const auto& sentences = talks[static_cast<uint32_t>(talk.Seed(room)) % talks.size()];
  const auto turn = static_cast<size_t>(edition.number % kSentencesOfTalk);
  if (turn >= sentences.size()) return std::nullopt;
  const auto players = MadeUpPlayers();
  // Two people, who take turns.
  const auto first = static_cast<uint32_t>(talk.Seed(room + " speakers"));
  const size_t speaker = (first + (turn % 2) * 37) % players.size();
  return ChatMessageObject{.id = edition.Id(room),
                           .timestamp = edition.start,
                           .requestor = ChatUserOf(transaction, players[speaker].id),
                           .message = sentences[turn]};
}

template <class Say>
void ForEachRoom(Say say) {
  const SmallTalk& content = ContentOf<SmallTalk>();
  for (const auto& [language, talks] : content.talks) {
    if (talks.empty()) continue;
    say(ChatRoom::RegionalTopic(language), talks);
    if (language == content.worldLanguage) say(std::string(ChatRoom::kWorldTopic), talks);
  }
}

// What they said before the server started is made up as well.
void RememberEarlierTalk(Transaction& transaction) {
  const Period now = kSentences.Latest(transaction.now);
  ForEachRoom([&](const std::string& room, const auto& talks) {
    for (int64_t number = now.number - kEarlierSentences; number < now.number; ++number)
      if (const auto said = SentenceOf(transaction, room, talks, kSentences.Numbered(number)))
        ChatBroker()->Remember(room, WriteJson(*said).ToString());
  });
}

struct Talk {
  bool started = false;
};

const Tick kTalk(kSentences, [](Transaction& transaction) {
  if (!ChatBroker()) return;
  if (!std::exchange(Service<Talk>().started, true)) return RememberEarlierTalk(transaction);
  ForEachRoom([&](const std::string& room, const auto& talks) {
    const Period now = kSentences.Latest(transaction.now);
    if (const auto said = SentenceOf(transaction, room, talks, now))
      TellRoom(transaction, room, *said);
  });
});

}  // namespace
}  // namespace LocalServer
