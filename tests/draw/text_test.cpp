#include <gtest/gtest.h>

#include <random>
#include <thread>

#include "engine/draw/markup.h"
#include "engine/draw/text_block.h"

namespace {

// Writes spans as "kind(from-to=value)".
std::string Show(const PlainText& plain) {
  std::string shown = plain.Text;
  for (const MarkupSpan& span : plain.Spans) {
    shown += ' ' + std::string(1, "csbin"[span.Is]) + '(' + std::to_string(span.From) + '-' + std::to_string(span.To);
    if (span.Is == MarkupSpan::Coloured)
      shown +=
          '=' + std::to_string(span.Tint.R) + ',' + std::to_string(span.Tint.G) + ',' + std::to_string(span.Tint.A);
    if (span.Size > 0) shown += '=' + std::to_string(int(span.Size * (span.Relative ? 100 : 1)));
    if (span.Relative) shown += '%';
    shown += ')';
  }
  return shown;
}

TEST(Markup, TagsBecomeSpans) {
  constexpr std::pair<const char*, const char*> cases[] = {
      {"plain", "plain"},
      {"<size=46%>Lv</size>82", "Lv82 s(0-2=46%)"},
      {"{0}<size=75%> pt.", "{0} pt. s(3-7=75%)"},           // applies up to the end
      {"<size=16>Lv<size=22>3", "Lv3 s(0-3=16) s(2-3=22)"},  // both apply up to the end
      {"<b>a<i>b</b>c</i>", "abc b(0-2) i(1-3)"},            // crossed
      {"<color=red>a</color><color=\"#00ff0080\">b", "ab c(0-1=224,64,255) c(1-2=0,255,128)"},
      {"CV:<indent=22%>x", "CV:\tx n(3-5=22%)"},
      {"a</b>b", "ab"},
      {"1<2 <x> <size=big> <color=#12> <size=-3>", "1<2 <x> <size=big> <color=#12> <size=-3>"},
      {"&lt;b&gt; &amp;lt; & &x;", "<b> &lt; & &x;"},
      {"<b", "<b"},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(Show(ReadMarkup(text)), shown) << text;
}

// At size 20, characters are 20 wide and lines 28 high.
TEST(TextBlock, BreaksSqueezesAndShrinks) {
  const struct {
    const char* Text;
    float Width, Max;
    Point Size;
  } cases[] = {
      {"あいうえお", 0, 0, {100, 28}},
      {"あいうえお", 100, 0, {100, 28}},
      {"あいうえお", 70, 0, {60, 56}},
      {"あいうえ、お", 80, 0, {60, 56}},  // no line begins with a comma
      {"あ「いうえ", 40, 0, {40, 84}},    // no line ends with an opening bracket
      {"あい\nう", 0, 0, {40, 56}},
      {"", 0, 0, {0, 28}},
      {"あいうえお", 0, 100, {100, 28}},
      {"あいうえお", 0, 90, {90, 28}},              // compressed
      {"あいうえおかきくけこ", 0, 140, {140, 25}},  // compressed, then smaller by an eighth
      {"あいうえおかきくけこ", 0, 60, {60, 42}},    // compressed, smaller and wrapped: characters of 15 by 12
  };
  for (const auto& one : cases) {
    const TextBlock block(one.Text, {.Size = 20, .MaxWidth = one.Max}, one.Width);
    EXPECT_NEAR(block.Size().X, one.Size.X, 1) << one.Text << " in " << one.Width + one.Max;
    EXPECT_NEAR(block.Size().Y, one.Size.Y, 1) << one.Text << " in " << one.Width + one.Max;
  }
  EXPECT_NEAR(TextBlock("<size=50%>あ</size>い\n<size=40>う", {.Size = 20, .Markup = true}).Size().Y, 28 + 56, 1);
}

// Without FontLock about every third run hangs: Cairo frees characters of one font while another thread uses that font.
// It does so only after many sizes.
TEST(TextSafety, IsDrawnOnSeveralThreads) {
  std::vector<std::jthread> threads;
  for (int thread = 0; thread < 8; ++thread) {
    threads.emplace_back([thread] {
      for (int i = 0; i < 200; ++i) {
        Canvas canvas(40, 40, 1.5f);
        TextBlock("星影123", {.Size = 10 + float(i * 8 + thread) / 50}).Draw(canvas);
      }
    });
  }
}

// Names and messages of players may contain anything: parts of tags, broken UTF-8, zeros.
TEST(TextSafety, AnyBytesCanBeShown) {
  constexpr std::string_view pieces[] = {"<size=", "<color=#ff", "</size>", "<indent=9999>", "<b>",  "%>", ">",  "<",
                                         "&lt;",   "&",          "火",      "\xE7\x81",      "\xFF", "\n", "\t", "200",
                                         "😀",     "\u202E",     " "};
  std::mt19937 chance(7);
  for (int round = 0; round < 300; ++round) {
    std::string text;
    for (unsigned i = chance() % 20; i > 0; --i) text += pieces[chance() % std::size(pieces)];
    if (round % 10 == 0) text += '\0';
    const PlainText plain = ReadMarkup(text);
    for (const MarkupSpan& span : plain.Spans) {
      EXPECT_LE(span.From, span.To) << text;
      EXPECT_LE(span.To, plain.Text.size()) << text;
    }
    const TextBlock block(text, {.Size = 20, .Fill = {{}, {}}, .OutlineWidth = 2, .Markup = true}, 200);
    Canvas canvas(100, 100);
    block.Draw(canvas);
    EXPECT_TRUE(std::isfinite(block.Size().X) && block.Size().Y > 0) << text;
  }
}

}  // namespace
