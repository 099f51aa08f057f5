/*
 * Holds the readers of server bytes against properties that must survive any input. Each target
 * parses what it is given, returns whether that was accepted and aborts through Require when a
 * property fails, so a rejected input is an ordinary outcome. FuzzTarget::All pairs the targets
 * with seeds, some written out and some built by the encoders.
 */
#include "support/metagame/fuzz_targets.h"

#include "local_server/messages.h"
#include "metagame/link/handshake.h"
#include "metagame/link/package.h"
#include "metagame/records/chat/message.h"
#include "metagame/records/game_data/document.h"
#include "metagame/records/mapping.h"
#include "metagame/records/user/user_profile.h"
#include "metagame/session/connection_result.h"
#include "support/metagame/bytes.h"
#include "support/metagame/full_user_record.h"
#include "support/metagame/sample_schemas.h"

namespace {

using namespace MetagameLink::Client;

void Require(bool promise, std::string_view what) {
  if (promise) return;
  fmt::print(stderr, "Broken: {}\n", what);
  std::abort();
}

template <class T>
bool Accepted(const Expected<T>& result) {
  // A rejection is fine, but one with an empty error text is not.
  Require(result || !result.error().empty(), "a failure tells its reason");
  return result.has_value();
}

// The step must not be zero unless the stream is empty, or the loop would stand still. Packages
// passes stream.size(), which is zero only when the loop never starts.
std::vector<Package> Assemble(std::string_view stream, size_t step) {
  PackageAssembler assembler;
  std::vector<Package> packages;
  for (size_t at = 0; at < stream.size(); at += step)
    assembler.processBytes(stream.substr(at, step), packages);
  return packages;
}

// A whole connection. The handshake brings the schemas, so those are mangled too.
bool Packages(std::string_view stream) {
  const std::vector<Package> packages = Assemble(stream, stream.size());
  // Pieces of 7 bytes can end inside a header or a body: 20 bytes come as 7, 7 and 6. The
  // assembler has to carry the rest over between calls.
  Require(packages == Assemble(stream, 7), "it does not matter where reads end");

  MessageProtocol protocol;
  bool accepted = !packages.empty();
  for (const Package& package : packages) {
    if (package.type != PackageType::PKG_HANDSHAKE) {
      Accepted(LocalServer::ReadRequest(package.body));
      // &= does not short-circuit, so later packages are still decoded after one was rejected.
      accepted &= Accepted(protocol.decode(package.body));
    } else if (auto answer = HandShakeService::ReadAnswer(package.body)) {
      protocol = std::move(answer->messageProtocol);
      accepted &= Accepted(ConnectorConnectionResult::Read(answer->user));
      accepted &= Accepted(protocol.encode("r", 1, answer->user["asked"]));
    }
  }
  return accepted;
}

bool Schemas(std::string_view body) {
  // Built once for the whole run. The codec gets the same schemas for both directions, so it can
  // decode what it encoded.
  static const Json protos = Json::Parse(kSampleSchemas).value();
  static const MetagameLink::Protobuf::Protobuf codec(protos, protos);
  const Expected<Json> message = codec.decode("r", body);
  if (!Accepted(message)) return false;
  // An empty message prints as {}, hence the 2; a body of 10 bytes may give at most 402 bytes of
  // text.
  Require(message->ToString().size() <= 40 * body.size() + 2, "a body cannot blow up");
  const Expected<std::string> coded = codec.encode("r", *message);
  if (Accepted(coded)) Require(codec.decode("r", *coded).has_value(), "what we write, we can read");
  return true;
}

bool Documents(std::string_view text) {
  const Expected<Json> json = Json::Parse(text);
  if (!Accepted(json)) return false;
  const Expected<Json> again = Json::Parse(json->ToString());
  Require(again.has_value(), "what we write, we can read");

  HandlerResponses::UserProfile user;
  HandlerResponses::Metagame::Document document;
  // Generic, so the same code reads a Json and a JsonView. Both fill one document, and only the
  // outcomes are compared.
  auto read = [&](const auto& root) { return HandlerResponses::ReadGameData(document, root); };
  const Expected<> mapped = read(*json);
  Require(JsonView::Parse(text, read) == mapped, "a view reads like a value");
  return Accepted(ReadUserProfile(user, *json)) && Accepted(mapped);
}

bool ChatMessages(std::string_view text) {
  const Expected<ChatMessageObject> message = ReadChatMessage(text);
  if (!Accepted(message)) return false;
  const auto isSafe = [](std::string_view shown) {
    // 500 characters of UTF-8 take at most 4 bytes each, 2000 in all.
    return shown.size() <= 4 * 500 && shown.find_first_of("<>") == shown.npos;
  };
  Require(isSafe(message->message), "a text has no tags");
  Require(!message->requestor || isSafe(message->requestor->name), "a name has no tags");
  return true;
}

std::string SampleConnection() {
  Json handshake = Json::Parse(R"({"code": 200, "sys": {"heartbeat": 25, "dict": {"r": 258}},
    "user": {"httpPort": 80, "date": "2026-01-05T12:00:00.5+02:00", "asked": {"u": 1, "m": [{"n": 2}], "d": [0.5]}}})")
                       .value();
  for (const char* side : {"server", "client"})
    handshake.Member("sys").Member("protos").Set(side, Json::Parse(kSampleSchemas).value());
  // A header is a type byte and a three-byte length, so the bodies after the handshake have 0, 8
  // and 5 bytes. In the last one 0102 is 258, the number that the handshake's dict gives to "r".
  return PackageProtocol::encode(PackageType::PKG_HANDSHAKE, handshake.ToString()) +
         Bytes("03 00 00 00   04 00 00 08 04 01 0807 32020801   04 00 00 05 07 0102 0801");
}

std::string SampleGameData() {
  HandlerResponses::Metagame::Document document;
  // Indexing alone adds a default entry under the id.
  document.store.tank[UniqueId::NamespaceDNS];
  document.events[UniqueId::NamespaceURL];
  return HandlerResponses::WriteGameData(document).ToString();
}

}  // namespace

std::span<const FuzzTarget> FuzzTarget::All() {
  static const FuzzTarget targets[] = {
      {"packages",
       Packages,
       {SampleConnection(),
        Bytes(R"(04 00 00 0A 06 01 'p' '{"a":1}'   04 00 00 06 00 01 01 'r' '{}')")}},
      {"schemas",
       Schemas,
       {Bytes("08 AC02  10 05  1D 0000C03F  21 01 000000000000F03F  2A 01 'a'  32 02 0801  3A 02 "
              "3A00  40 02 01 02")}},
      {"documents",
       Documents,
       {std::string(kFullUserRecord), SampleGameData(),
        R"({"id": "", "serverTime": "2026-01-05T12:00:00Z", "energy": 1e1, "x": [[-0.5, "\u00e9", null, true]]})"}},
      {"chat",
       ChatMessages,
       {R"({"id": "5ec2e7aa-1111-4111-8111-111111111111", "timestamp": "2026-01-05T12:00:00.5Z", "type": 1,
            "message": "<b>hi</b> \u202Eolleh", "mentions": ["5ec2e7aa-1111-4111-8111-111111111111"],
            "requestor": {"name": "<A>", "metadata": {"vipLevel": 3}},
            "clan": {"name": "C", "metadata": {"badgeInfo": {"ShapeColor": "ff0000"}}}})"}},
  };
  return targets;
}
