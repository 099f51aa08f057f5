/*
 * Parses with simdjson and hands the result on either as a `Json` that owns its data or as views
 * into the parser's buffers. Both ways go through `ParseWith`, which checks the size, readies the
 * parser and, after an error, has the text walked again to name the place. Elements live no longer
 * than their parser's current document: `Json::Parse` therefore converts before it returns, while
 * `JsonView::Parse` keeps its parser until the callback is through.
 */
#include <simdjson.h>

#include "engine/json/json.h"
#include "engine/json/json_locator.h"
#include "engine/json/json_view.h"

namespace engine {
namespace {

using simdjson::dom::element_type;
using Element = simdjson::dom::element;

// A parser keeps its buffers, so only one for small texts is worth keeping.
constexpr size_t kKeptParserBytes = 256 << 10;

Json Convert(Element element);

// Lets a vector have its new element made in place: moving one costs as much as making it.
struct InPlace {
  operator JsonMember() const { return {std::string(member.key), Convert(member.value)}; }
  simdjson::dom::key_value_pair member;
};

Json::Array ConvertArray(simdjson::dom::array array) {
  Json::Array items;
  // Only a reservation: simdjson caps this count at 0xFFFFFF, and the loop takes the items beyond
  // it too.
  items.reserve(array.size());
  for (Element item : array) items.push_back(Convert(item));
  return items;
}

Json::Object ConvertObject(simdjson::dom::object object) {
  Json::Object members;
  members.reserve(object.size());
  for (simdjson::dom::key_value_pair member : object) members.emplace_back(InPlace{member});
  return members;
}

Json Convert(Element element) {
  switch (element.type()) {
    case element_type::ARRAY:
      return ConvertArray(element.get_array().value_unsafe());
    case element_type::OBJECT:
      return ConvertObject(element.get_object().value_unsafe());
    case element_type::STRING:
      return element.get_string().value_unsafe();
    case element_type::INT64:
      return element.get_int64().value_unsafe();
    // simdjson uses this type only for integers above the range of int64_t, so 9223372036854775808
    // becomes a `Real` and may lose its last digits.
    case element_type::UINT64:
    case element_type::DOUBLE:
      return element.get_double().value_unsafe();
    case element_type::BOOL:
      return element.get_bool().value_unsafe();
    case element_type::NULL_VALUE:
      break;
  }
  return {};
}

// Runs only after a failure, so the second walk costs good texts nothing. The locator checks less
// than simdjson, for instance not which escapes are valid; when it finds no flaw, the message goes
// without a place.
std::string Describe(simdjson::error_code error, std::string_view text) {
  constexpr size_t kLongestPath = 200;
  const JsonLocator locator(text, {});
  if (!locator.FoundFlaw()) return fmt::format("Invalid JSON: {}", simdjson::error_message(error));
  // Keys come from the text and can be of any length, so the path is cut for the message.
  const std::string path = locator.PathOfFlaw().substr(0, kLongestPath);
  return fmt::format("Invalid JSON in line {}{}: {}", locator.LineOfFlaw(),
                     path.empty() ? "" : " at " + path, simdjson::error_message(error));
}

Expected<Element> ParseWith(simdjson::dom::parser& parser, std::string_view text,
                            JsonLimits limits) {
  if (text.size() > limits.bytes) {
    return Failure("JSON of {} bytes is larger than the {} allowed", text.size(), limits.bytes);
  }
  // The locator knows no byte order mark and would report it as the flaw, so it goes before either
  // of them sees the text.
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  if (text.empty()) return Failure("Invalid JSON: the text is empty");

  simdjson::error_code error = simdjson::SUCCESS;
  if (parser.max_depth() != limits.depth || parser.capacity() < text.size()) {
    // Taking the larger size keeps a reused parser from shrinking when only the depth differs:
    // with room for 100000 bytes, a text of 500 at a new depth still allocates 100000.
    error = parser.allocate(std::max(text.size(), parser.capacity()), limits.depth);
  }
  Element root;
  if (!error) error = parser.parse(text.data(), text.size()).get(root);
  if (error) return std::unexpected(Describe(error, text));
  return root;
}

// Must agree with `Convert`, or a view would report another kind than its `ToJson` gives. Unsigned
// integers fall under `Real` here as well.
Json::Kind KindOf(Element element) {
  switch (element.type()) {
    case element_type::ARRAY:
      return Json::Kind::Array;
    case element_type::OBJECT:
      return Json::Kind::Object;
    case element_type::STRING:
      return Json::Kind::String;
    case element_type::INT64:
      return Json::Kind::Integer;
    case element_type::BOOL:
      return Json::Kind::Bool;
    case element_type::NULL_VALUE:
      return Json::Kind::Null;
    default:
      return Json::Kind::Real;
  }
}

}  // namespace

Expected<Json> Json::Parse(std::string_view text, JsonLimits limits) {
  // The next parse on this thread overwrites these buffers, which is harmless because nothing but
  // the converted copy leaves this function.
  thread_local simdjson::dom::parser kept;
  simdjson::dom::parser once;
  const Expected<Element> root =
      ParseWith(text.size() <= kKeptParserBytes ? kept : once, text, limits);
  if (!root) return std::unexpected(root.error());
  return Convert(*root);
}

template <class Element>
JsonView JsonView::Of(Element element) {
  JsonView view;
  // The cast compiles only while simdjson's element is trivially copyable and as large as the two
  // words that the header sets aside.
  view._element = std::bit_cast<decltype(_element)>(element);
  view._kind = KindOf(element);
  return view;
}

Expected<> JsonView::Parse(std::string_view text, const std::function<Expected<>(JsonView)>& use,
                           JsonLimits limits) {
  // Not the kept parser: `use` may itself call `Json::Parse`, which would overwrite the buffers
  // under the views.
  simdjson::dom::parser parser;
  const Expected<Element> root = ParseWith(parser, text, limits);
  return root ? use(Of(*root)) : std::unexpected(root.error());
}

std::vector<JsonView> JsonView::Items() const {
  if (!IsArray()) return {};
  const simdjson::dom::array array = std::bit_cast<Element>(_element).get_array().value_unsafe();
  std::vector<JsonView> items;
  items.reserve(array.size());
  for (Element item : array) items.push_back(Of(item));
  return items;
}

std::vector<JsonView::Member> JsonView::Members() const {
  if (!IsObject()) return {};
  const simdjson::dom::object object = std::bit_cast<Element>(_element).get_object().value_unsafe();
  std::vector<Member> members;
  members.reserve(object.size());
  for (auto [key, value] : object) members.emplace_back(key, Of(value));
  return members;
}

// Lists all members at each call, so a reader of many keys does better to call `Members` once. The
// search runs from the back, so the last of equal keys counts: in {"a": 1, "a": 2}, "a" is 2.
JsonView JsonView::operator[](std::string_view key) const {
  const std::vector<Member> members = Members();
  const auto found = std::ranges::find(members.rbegin(), members.rend(), key, &Member::key);
  return found == members.rend() ? JsonView() : found->value;
}

Json JsonView::ToJson() const {
  // A default view has no element behind it, so null is answered before the handle is used.
  return IsNull() ? Json() : Convert(std::bit_cast<Element>(_element));
}

}  // namespace engine
