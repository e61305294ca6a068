#include "engine/draw/markup.h"

#include <algorithm>
#include <charconv>

#include "engine/base/format.h"

namespace {

std::optional<Color> ReadTint(std::string_view value) {
  constexpr std::pair<std::string_view, std::uint32_t> names[] = {
      // softer than pure red, which glares on the light panels
      {"red", 0xE0402F},   {"green", 0x008000},  {"blue", 0x0000FF},   {"white", 0xFFFFFF},
      {"black", 0x000000}, {"yellow", 0xFFFF00}, {"orange", 0xFFA500}, {"cyan", 0x00FFFF}};
  if (value.starts_with('"') && value.ends_with('"') && value.size() > 1) value = value.substr(1, value.size() - 2);
  for (const auto& [name, rgb] : names) {
    if (name == value) return Color::Hex(rgb);
  }
  Color color;
  return ReadColor(value, color) ? std::optional(color) : std::nullopt;
}

std::optional<MarkupSpan> ReadTag(std::string_view tag) {
  if (tag == "b") return MarkupSpan{MarkupSpan::Bold};
  if (tag == "i") return MarkupSpan{MarkupSpan::Italic};
  if (tag == "u") return MarkupSpan{MarkupSpan::Underlined};
  const std::size_t equals = tag.find('=');
  if (equals == tag.npos) return std::nullopt;
  const std::string_view name = tag.substr(0, equals);
  std::string_view value = tag.substr(equals + 1);
  if (name == "color") {
    const auto tint = ReadTint(value);
    return tint ? std::optional(MarkupSpan{MarkupSpan::Coloured, 0, 0, *tint}) : std::nullopt;
  }
  if (name != "size" && name != "indent") return std::nullopt;
  MarkupSpan span{name == "size" ? MarkupSpan::Sized : MarkupSpan::Indented};
  span.Relative = value.ends_with('%');
  if (span.Relative) value.remove_suffix(1);
  if (!ReadNumber(value, span.Size) || !(span.Size >= 0 && span.Size <= 1000)) return std::nullopt;
  if (span.Relative) span.Size /= 100;
  return span;
}

std::optional<MarkupSpan::Kind> ReadEnd(std::string_view tag) {
  constexpr std::pair<std::string_view, MarkupSpan::Kind> ends[] = {
      {"/color", MarkupSpan::Coloured}, {"/size", MarkupSpan::Sized},   {"/b", MarkupSpan::Bold},
      {"/i", MarkupSpan::Italic},       {"/u", MarkupSpan::Underlined}, {"/indent", MarkupSpan::Indented}};
  for (const auto& [end, kind] : ends) {
    if (end == tag) return kind;
  }
  return std::nullopt;
}

}  // namespace

bool ReadColor(std::string_view text, Color& color) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
  std::uint32_t value = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  color = text.size() == 7 ? Color::Hex(value) : Color::Hex(value >> 8).Fade(float(value & 255) / 255);
  return true;
}

PlainText ReadMarkup(std::string_view text) {
  constexpr std::pair<std::string_view, char> entities[] = {{"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}};
  PlainText plain;
  std::vector<std::size_t> open;  // indices of the spans whose tags are not closed yet
  while (!text.empty()) {
    if (text[0] == '&') {
      const auto entity = std::ranges::find_if(entities, [&](const auto& e) { return text.starts_with(e.first); });
      if (entity != std::end(entities)) {
        plain.Text += entity->second;
        text.remove_prefix(entity->first.size());
        continue;
      }
    }
    const std::size_t end = text[0] == '<' ? text.find('>') : text.npos;
    if (end != text.npos) {
      const std::string_view tag = text.substr(1, end - 1);
      if (auto span = ReadTag(tag)) {
        span->From = plain.Text.size();
        if (span->Is == MarkupSpan::Indented) plain.Text += '\t';
        open.push_back(plain.Spans.size());
        plain.Spans.push_back(*span);
        text.remove_prefix(end + 1);
        continue;
      }
      if (const auto kind = ReadEnd(tag)) {
        const auto last =
            std::find_if(open.rbegin(), open.rend(), [&](std::size_t i) { return plain.Spans[i].Is == *kind; });
        if (last != open.rend()) {
          plain.Spans[*last].To = plain.Text.size();
          open.erase(std::next(last).base());
        }
        text.remove_prefix(end + 1);
        continue;
      }
    }
    plain.Text += text[0];
    text.remove_prefix(1);
  }
  for (std::size_t i : open) plain.Spans[i].To = plain.Text.size();
  return plain;
}
