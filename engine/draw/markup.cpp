#include "engine/draw/markup.h"

#include <algorithm>
#include <charconv>

namespace {

std::optional<Color> ReadTint(std::string_view value) {
  constexpr std::pair<std::string_view, std::uint32_t> names[] = {  // a pure red glares on paper
      {"red", 0xE0402F},   {"green", 0x008000},  {"blue", 0x0000FF},   {"white", 0xFFFFFF},
      {"black", 0x000000}, {"yellow", 0xFFFF00}, {"orange", 0xFFA500}, {"cyan", 0x00FFFF}};
  if (value.starts_with('"') && value.ends_with('"') && value.size() > 1) value = value.substr(1, value.size() - 2);
  const auto named = std::ranges::find(names, value, &std::pair<std::string_view, std::uint32_t>::first);
  if (named != std::end(names)) return Color::Hex(named->second);
  if (!value.starts_with('#') || (value.size() != 7 && value.size() != 9)) return std::nullopt;
  std::uint32_t rgb = 0;
  const auto [end, error] = std::from_chars(value.data() + 1, value.data() + value.size(), rgb, 16);
  if (error != std::errc() || end != value.data() + value.size()) return std::nullopt;
  return value.size() == 7 ? Color::Hex(rgb) : Color::Hex(rgb >> 8).Fade(float(rgb & 255) / 255);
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
  const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), span.Size);
  if (error != std::errc() || end != value.data() + value.size() || !(span.Size >= 0 && span.Size <= 1000))
    return std::nullopt;
  if (span.Relative) span.Size /= 100;
  return span;
}

std::optional<MarkupSpan::Kind> ReadEnd(std::string_view tag) {
  constexpr std::pair<std::string_view, MarkupSpan::Kind> ends[] = {
      {"/color", MarkupSpan::Coloured}, {"/size", MarkupSpan::Sized},   {"/b", MarkupSpan::Bold},
      {"/i", MarkupSpan::Italic},       {"/u", MarkupSpan::Underlined}, {"/indent", MarkupSpan::Indented}};
  const auto found = std::ranges::find(ends, tag, &std::pair<std::string_view, MarkupSpan::Kind>::first);
  return found == std::end(ends) ? std::nullopt : std::optional(found->second);
}

}  // namespace

PlainText ReadMarkup(std::string_view text) {
  constexpr std::pair<std::string_view, char> entities[] = {{"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}};
  PlainText plain;
  std::vector<std::size_t> open;  // spans without an end so far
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
