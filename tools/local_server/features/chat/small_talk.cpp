// The made-up players talk a little, so that a lone player is not alone in the chat.
#include <set>

#include "core/types/convert_all.h"
#include "local_server/features/chat/broker.h"
#include "local_server/features/chat/chat.h"
#include "local_server/features/clans/clans.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/content_file.h"
#include "local_server/world/timers.h"

namespace LocalServer {
namespace {

using Talks = std::vector<std::vector<std::string>>;

struct SmallTalk {
  static constexpr char kFile[] = "small_talk.json";
  // By language: talks, each of which is a few sentences by different people.
  OrderedMap<std::string, Talks> talks, clanTalks;
  std::string worldLanguage;
  FIELDS(talks, worldLanguage, clanTalks)
};

constexpr Schedule kSentences{.every = TimeSpan::FromSeconds(40)};
constexpr int kSentencesOfTalk = 4, kEarlierSentences = 12;

std::optional<ChatClanInfo> ClanOfSpeaker(Transaction& transaction, UniqueId speaker) {
  const UniqueId id = IdIn(transaction.Peek(speaker)["clanId"]);
  if (id.IsEmpty()) return std::nullopt;
  const Clan& clan = ClanWith(transaction, id);
  return ChatClanInfo{.publicID = clan.id,
                      .name = clan.name,
                      .metadata = HandlerResponses::Clans::Metadata{.badgeInfo = clan.badge}};
}

// Each room starts elsewhere. The world's is half a round from that of its language, since many
// players read both.
uint64_t FirstTalkOf(const std::string& room, size_t talks) {
  const bool isWorld = room == ChatRoom::kWorldTopic;
  const std::string home =
      isWorld ? ChatRoom::RegionalTopic(ContentOf<SmallTalk>().worldLanguage) : room;
  return static_cast<uint32_t>(Period().Seed(home)) + (isWorld ? talks / 2 : 0);
}

// What is said in this edition, if anything: a talk has four turns, and may be shorter.
std::optional<ChatMessageObject> SentenceOf(Transaction& transaction, const std::string& room,
                                            const Talks& talks,
                                            const std::vector<UniqueId>& speakers,
                                            const Period& edition) {
  const int64_t number = edition.number / kSentencesOfTalk;
  const Period talk{.number = number};
  // The talks take turns, so that none is repeated soon.
  const uint64_t place = FirstTalkOf(room, talks.size()) + static_cast<uint64_t>(number);
  const auto& sentences = talks[place % talks.size()];
  const auto turn = static_cast<size_t>(edition.number % kSentencesOfTalk);
  if (turn >= sentences.size()) return std::nullopt;
  // Two people, who take turns.
  const auto first = static_cast<uint32_t>(talk.Seed(room + " speakers"));
  const UniqueId speaker = speakers[(first + (turn % 2) * 37) % speakers.size()];
  return ChatMessageObject{.id = edition.Id(room),
                           .timestamp = edition.start,
                           .clan = ClanOfSpeaker(transaction, speaker),
                           .requestor = ChatUserOf(transaction, speaker),
                           .message = sentences[turn]};
}

template <class Say>
void ForEachRoom(Transaction& transaction, Say say) {
  const SmallTalk& content = ContentOf<SmallTalk>();
  const auto everybody = ConvertAll(MadeUpPlayers(), &MadeUpPlayer::id);
  for (const auto& [language, talks] : content.talks) {
    if (talks.empty()) continue;
    say(ChatRoom::RegionalTopic(language), talks, everybody);
    if (language == content.worldLanguage)
      say(std::string(ChatRoom::kWorldTopic), talks, everybody);
  }
  // They talk only if a real player can read it, and if there are two who can talk.
  for (const Clan* clan : AllClans(transaction)) {
    const std::vector<UniqueId> members = ConvertAll(clan->members, &ClanMember::player);
    std::vector<UniqueId> mates = members;
    std::erase_if(mates, [](UniqueId player) { return !IsMadeUp(player); });
    if (mates.size() > 1 && mates.size() < members.size())
      say(ChatRoom::ClanTopic(clan->id), SaidTo(transaction, members, content.clanTalks), mates);
  }
}

// A server that has been restarted remembers what was said before.
bool IsSaid(const std::string& room, const ChatMessageObject& sentence) {
  return std::ranges::any_of(ChatBroker()->History(room), [&](const ChatHistoryMessage& message) {
    return message.payload.contains(sentence.id.ToString());
  });
}

struct Talk {
  std::set<std::string> rooms;  // Rooms with an earlier talk.
};

const Tick kTalk(kSentences, [](Transaction& transaction) {
  if (!ChatBroker()) return;
  RememberEarlierTalk(transaction);
  ForEachRoom(transaction, [&](const std::string& room, const Talks& talks,
                               const std::vector<UniqueId>& speakers) {
    const Period now = kSentences.Latest(transaction.now);
    const auto said = SentenceOf(transaction, room, talks, speakers, now);
    if (said && !IsSaid(room, *said)) TellRoom(transaction, room, *said);
  });
});

}  // namespace

void RememberEarlierTalk(Transaction& transaction) {
  const Period now = kSentences.Latest(transaction.now);
  ForEachRoom(transaction, [&](const std::string& room, const Talks& talks,
                               const std::vector<UniqueId>& speakers) {
    if (!Service<Talk>().rooms.insert(room).second) return;
    for (int64_t number = now.number - kEarlierSentences; number < now.number; ++number) {
      const auto said = SentenceOf(transaction, room, talks, speakers, kSentences.Numbered(number));
      if (said && !IsSaid(room, *said)) ChatBroker()->Remember(room, WriteJson(*said).ToString());
    }
  });
}

}  // namespace LocalServer
