// What a web page has to say, without its looks.
#pragma once
#include <string>
#include <string_view>
#include <vector>

struct PageLine {
  enum Kind { Paragraph, Heading, Item, Link } Is = Paragraph;
  std::string Text;
  std::string Address;  // of a link, complete
};

// The lines of a page, in order. A link inside a sentence stands a second time below it.
std::vector<PageLine> ReadWebPage(std::string_view html, const std::string& url);
