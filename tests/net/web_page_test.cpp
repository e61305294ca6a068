#include "engine/net/web_page.h"

#include <gtest/gtest.h>

TEST(WebPage, IsReadAsLinesAlsoWhenItIsNotWellFormed) {
  const auto lines = ReadWebPage(
      "<html><head><title>x</title><style>p{}</style></head><body><h1>お知らせ</h1><p>明日 \n "
      "<b>12:00</b>&amp;14:00<br>"
      "詳しくは<a href='../help/index.html'>こちら</a>。<ul><li>一<li><a href='https://example.com/2'>二 </a></ul>"
      "<a href='/top'></a><script>alert(1)</script></div>",
      "http://game.example/web/news/index.html");
  std::string read;
  for (const PageLine& line : lines) read += std::to_string(line.Is) + line.Text + line.Address + "|";
  EXPECT_EQ(read,
            "1お知らせ|0明日 12:00&14:00|0詳しくはこちら。|3こちらhttp://game.example/web/help/index.html|2一|"
            "3二https://example.com/2|");
  EXPECT_TRUE(ReadWebPage("", "").empty());
}
